import { ClientLogs } from '../../../framework/client-logs.ts';
import { ClientLogsServer } from './server.ts';
import { MemoryTarget } from '../../../runtime/log-targets.ts';
import { answer } from '../../../runtime/bus.ts';

export const answerClientLogs = answer(ClientLogs, {
  async send(host, { triggerAction }) {
    const logs = host.scope.find(MemoryTarget)?.text ?? '';
    return (await host.ask(ClientLogsServer.upload, { triggerAction, logs })).reference;
  },
});
