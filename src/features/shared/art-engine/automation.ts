/*
 * Turns the calls of tools, each a path with JSON text, into requests and events for the art
 * engines. The two handlers that act on an engine read their data through a contract first, so a
 * missing field throws before anything is sent; the others answer with a fixed text. Subscribing
 * puts the handlers into a global registry, if there is one, and takes them out again when the
 * host ends.
 */
import type { Host } from '../../../runtime/host.ts';
import { must, reader, text } from '../../../runtime/record.ts';
import { sideOf } from './api.ts';

const Identifier = { resourceTag: must(text), resourcePath: text };
const TriggerContract = reader({ Identifier, Trigger: must(text) });
const UpdateAnimationContract = reader({ ArtEngineId: Identifier, Data: must(text) });

/** By their paths. Each gets the data of the call and gives its answer. */
export const automationHandlers = (host: Host): Readonly<Record<string, (data: string) => string>> => ({
  '/animations': () => 'AutomationApiArtEngineAnimation',
  '/artengine_collection': () => 'AutomationApiArtEngineCollection',
  '/graph': () => 'AutomationApiArtEngineGraph',
  '/graph_descendant': () => 'AutomationApiArtEngineGraphDescendant',
  '/messages': () => 'AutomationApiArtEngineMessages',
  '/start_by_trigger'(data) {
    const { Identifier: identifier, Trigger: trigger } = TriggerContract(JSON.parse(data), 'the trigger');
    // Isn't waited for: the answer tells that the start was asked for, not that an engine was
    // found or an animation has played.
    host.start((me) => me.ask(sideOf(identifier).startByTrigger, { identifier, trigger, message: {} }));
    return 'starting!!!';
  },
  '/update_animation'(data) {
    const contract = UpdateAnimationContract(JSON.parse(data), 'the update');
    host.publish(sideOf(contract.ArtEngineId).updateAnimation, contract);
    return 'Successful!!!';
  },
});

/** Only builds for tests and tools have something to subscribe to. */
export function subscribeAutomationApi(host: Host): void {
  const handlers = globalThis.tessaron?.api.handlers;
  for (const [path, handle] of Object.entries(automationHandlers(host))) {
    handlers?.set(path, handle);
    // Ties the path to the host, as the handler acts on that host and would be of no use after its
    // end.
    host.own(() => void handlers?.delete(path));
  }
}
