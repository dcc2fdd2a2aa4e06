import type { Transaction } from './transaction.ts';

/** A request is served in one go, without waiting, so there is at most one at any moment. */
export const current: { transaction: Transaction | undefined } = { transaction: undefined };

export function transaction(): Transaction {
  if (!current.transaction) throw new TypeError('This works only while a request is served. In a test: server.change((player) => …).');
  return current.transaction;
}
