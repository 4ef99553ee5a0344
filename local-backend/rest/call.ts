import type { Transaction } from '../http';
import type { Catalogue } from './catalogue';

export type Call = {
  tx: Transaction;
  catalogue: Catalogue;
  method: string;
  search: URLSearchParams;
  preferences: Preferences;
  /** The parsed body of a request that has one. */
  input: unknown;
};

export type Preferences = {
  count: boolean;
  returnsRows: boolean;
  duplicates?: 'merge' | 'ignore';
};

export type Result = {
  /** JSON text, a list unless "isValue" is set; absent when the answer has no body. */
  body?: string;
  isValue?: boolean;
  rows: number;
  total?: number;
  offset?: number;
  status: number;
};

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
