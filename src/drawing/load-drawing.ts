/** Phones have the drawing engine built in. */
export async function loadDrawing() {}
