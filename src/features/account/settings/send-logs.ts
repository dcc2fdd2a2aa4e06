/*
 * Answers a request to send the client's logs. It announces sendLogs to the machine, uploads the
 * text held in memory together with the action that triggered it, and hands back the server's
 * reference.
 */
import { ClientLogs } from '../../../framework/app/client-logs.ts';
import { SharableMachine } from '../../../machine/external/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { MemoryTarget } from '../../../runtime/log-targets.ts';
import { ClientLogsServer } from './server.ts';

export const answerClientLogs = answer(ClientLogs, {
  async send(host, { triggerAction }) {
    host.publish(SharableMachine.sendLogs); // it keeps its own
    // A scope without a memory target still leads to an upload, with a fallback for the text, so
    // the asker gets a reference either way.
    const logs = host.scope.find(MemoryTarget)?.text ?? '';
    return (await host.ask(ClientLogsServer.upload, { triggerAction, logs })).reference;
  },
});
