export type TradeRole = 'buyer' | 'seller';

/** Before delivery, and after it until the buyer confirms. Any other status is a closed hand-off. */
export const OPEN_HANDOFF_STATUSES = ['arranging', 'awaiting_buyer'] as const;

export type ChatTransactionState =
  | { kind: 'sold'; saleId: string }
  | {
      kind: 'handoff';
      handoffId: string;
      amountMxn: number;
      status: (typeof OPEN_HANDOFF_STATUSES)[number];
      /** The signed-in person's side. */
      role: TradeRole;
      buyerName: string | null;
    }
  | { kind: 'none' };

type Trade = {
  saleId?: string | null;
  handoff?: { id: string; amountMxn: number; status: string } | null;
  isBuyer: boolean;
  buyerName?: string | null;
};

/** Where the trade of a conversation stands. */
export function resolveChatTransactionState({
  saleId,
  handoff,
  isBuyer,
  buyerName,
}: Trade): ChatTransactionState {
  if (saleId) return { kind: 'sold', saleId };
  const status = OPEN_HANDOFF_STATUSES.find((open) => open === handoff?.status);
  if (!handoff || !status) return { kind: 'none' };
  return {
    kind: 'handoff',
    handoffId: handoff.id,
    amountMxn: handoff.amountMxn,
    status,
    role: isBuyer ? 'buyer' : 'seller',
    buyerName: isBuyer ? null : (buyerName ?? null),
  };
}
