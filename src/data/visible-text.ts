/** Finds something to see in a text: not only spaces, fillers and marks without width. */
export const VISIBLE = /[^\p{White_Space}\p{Default_Ignorable_Code_Point}\p{Cc}\u2800]/u;
