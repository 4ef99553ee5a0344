export { TransactionsScreen as default } from '@/deals/transactions/TransactionsScreen';
