import type { ArtEngineIdentifier } from '../../../framework/art-engine/bonus.ts';
import type { ArtEngine, ArtEngineOptions } from '../../../framework/art-engine/engine.ts';
import type { Script } from '../../../framework/art-engine/script.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';

const side = (name: 'Machine' | 'Platform') =>
  topic(`GB.ArtEngine.${name}`, {
    startByTrigger: request<{ identifier: ArtEngineIdentifier; trigger: string; message: Readonly<Record<string, unknown>> }>(
      'StartByTrigger',
    ),
    /** `Data` is an animation as JSON. It takes the place of the one with its id. */
    updateAnimation: event<{ ArtEngineId: ArtEngineIdentifier; Data: string }>('UpdateAnimation'),
  });
export const ArtEngines = { Machine: side('Machine'), Platform: side('Platform') };
export const sideOf = ({ resourceTag }: ArtEngineIdentifier) => ArtEngines[resourceTag === 'Machine' ? 'Machine' : 'Platform'];

export const runningEngines = perSession(() => new OwnedList<ArtEngine>());
/** Lets tools start triggers and change animations of an engine, for as long as it runs. */
export const openToTools = (host: Host, engine: ArtEngine): void => host.get(runningEngines).add(engine.host, engine);

interface ArtScript extends Pick<ArtEngineOptions, 'builders'> {
  readonly resourcePath: string;
  readonly load: () => Promise<{ readonly default: Script }>;
}
export const artScripts = perSession(() => new OwnedList<ArtScript>());

/** A bonus game that is a script: `always: [artScript({ resourcePath: 'Chests', load: () => import('./script.ts') })]`. */
export const artScript =
  (script: ArtScript): Flow =>
  (host) =>
    host.get(artScripts).add(host, script);
