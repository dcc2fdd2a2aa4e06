import { PerformanceMonitoring } from '../../../framework/app/performance-monitoring.ts';
import { feature } from '../../../framework/feature.ts';
import { Lobby } from '../../../lobby/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';

const hub = () => globalThis.sentryTransactionsHub;

/** The scripts before the game have begun to time the player's way in. It ends here. */
async function startToLobby(host: Host): Promise<void> {
  await host.next(Lobby.opened);
  hub()?.stopTransactionAndAllSpans('StartToLobby');
}

const transactions = answer(PerformanceMonitoring, {
  startTransaction: (_, { transactionName, tags }) => hub()?.startTransaction(transactionName, tags),
  startSpan: (_, { transactionName, spanName, tags }) => hub()?.startSpan(transactionName, spanName, tags),
  startTransactionAndSpan: (_, { transactionName, spanName }) => hub()?.startTransactionAndSpan(transactionName, spanName),
  stopSpan: (_, { transactionName, spanName }) => hub()?.stopSpan(transactionName, spanName),
  stopAllTransactionSpansAndStartNewSpan: (_, { transactionName, spanName }) =>
    hub()?.stopAllTransactionSpansAndStartNewSpan(transactionName, spanName),
  stopTransaction: (_, { transactionName }) => hub()?.stopTransaction(transactionName),
  stopTransactionAndAllSpans: (_, { transactionName }) => hub()?.stopTransactionAndAllSpans(transactionName),
});

export default feature({ always: [startToLobby, transactions] });
