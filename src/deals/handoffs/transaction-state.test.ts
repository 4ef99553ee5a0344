import { resolveChatTransactionState } from './transaction-state';

const handoff = (status: string) => ({ id: 'h', amountMxn: 800, status });

test.each([
  [
    { saleId: 's', handoff: handoff('arranging') },
    { kind: 'sold', saleId: 's' },
  ],
  [{ handoff: handoff('cancelled') }, { kind: 'none' }],
  [{}, { kind: 'none' }],
  [
    { handoff: handoff('arranging'), buyerName: 'Ana' },
    { kind: 'handoff', handoffId: 'h', amountMxn: 800, role: 'seller', buyerName: 'Ana' },
  ],
  [
    { handoff: handoff('awaiting_buyer'), buyerName: 'Ana', isBuyer: true },
    { status: 'awaiting_buyer', role: 'buyer', buyerName: null },
  ],
])('a trade with %j stands at %j', (trade, state) =>
  expect(resolveChatTransactionState({ isBuyer: false, ...trade })).toMatchObject(state),
);
