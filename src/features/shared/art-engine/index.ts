/*
 * Plays scripted bonus games and lets tools reach the engines that run. A request to play finds
 * the script by its path, loads engine, script and assets behind a cover, raises `Start` and
 * answers once the finished event comes. Meanwhile the engine is listed among the session's
 * running engines, where requests of tools find it by that same path. For the tag `Machine` they
 * get the engine that the machine answers with.
 */
import { ArtEngineBonus, type ArtEngineBonusRequest, type ArtEngineIdentifier } from '../../../framework/art-engine/bonus.ts';
import type { ArtEngine } from '../../../framework/art-engine/engine.ts';
import type { Animation } from '../../../framework/art-engine/script.ts';
import { feature } from '../../../framework/feature.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { IRemoteAssetsHandler } from '../../../framework/views/view.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { ArtEngines, artScripts, openToTools, runningEngines } from './api.ts';
import { subscribeAutomationApi } from './automation.ts';

async function playBonus(asker: Host, { artEngineBonusDto, additionalInfo }: ArtEngineBonusRequest): Promise<true> {
  const { resourceTag, resourcePath } = artEngineBonusDto;
  // A script must have been added through `artScript` before the game is asked for. If two have
  // the same path, the first one is played.
  const game = asker.get(artScripts).value.find((one) => one.resourcePath === resourcePath);
  if (!game) throw new Error(`No feature has brought a script for "${resourcePath}". It needs an artScript(…).`);
  await covered(asker, async (host, uncover) => {
    // The three load side by side, and the engine's code is imported here so that it isn't needed
    // before a game is played.
    const [{ ArtEngine }, { default: script }, hasAssets] = await host.wait(
      Promise.all([import('../../../framework/art-engine/engine.ts'), game.load(), host.get(IRemoteAssetsHandler).request(resourceTag)]),
    );
    if (!hasAssets) throw new Error(`The assets "${resourceTag}" could not be loaded.`);
    // A start that leads to no animation would never send the finished event, and the wait below
    // would have no end. So a trigger `Start` that names `Intro`, say, needs an animation with the
    // id `Intro`, or the game fails here.
    const starts = script.triggers.filter(({ trigger }) => trigger === 'Start');
    if (!script.anims.some(({ animId }) => starts.some((one) => one.animId === animId)))
      throw new Error(`The script of "${resourcePath}" has no trigger "Start" with an animation.`);
    const data = new Map(Object.entries({ ...artEngineBonusDto, additionalInfo }));
    const engine = new ArtEngine(host, { folder: resourcePath, builders: game.builders ?? {}, data: (name) => data.get(name) });
    engine.addArtEngineConfig(script);
    openToTools(host, engine);
    uncover();
    // Listens before `Start` is raised, since a short script could be over before a later listener
    // was there.
    const finished = host.next(ArtEngineBonus.finished);
    // Started without waiting for it: the event ends the game, not the return of `raise`.
    host.start(() => engine.raise('Start'));
    await finished;
  });
  return true;
}

async function engineOf(host: Host, { resourceTag, resourcePath }: ArtEngineIdentifier): Promise<ArtEngine> {
  const engine =
    resourceTag === 'Machine'
      ? await host.ask(Machines.artEngine)
      : host.get(runningEngines).value.find(({ options }) => options.folder === resourcePath);
  if (!engine) throw new Error(`No art engine runs for ${resourceTag} at "${resourcePath}".`);
  return engine;
}

function serveTools(host: Host): void {
  for (const side of Object.values(ArtEngines)) {
    answer(side, {
      startByTrigger: async (me, { identifier, trigger, message }) => (await engineOf(me, identifier)).raise(trigger, message),
    })(host);
    // The animation comes with no triggers of its own. It runs through those that the engine has
    // already, if one of them names its id.
    host.on(side.updateAnimation, async ({ ArtEngineId, Data }) =>
      (await engineOf(host, ArtEngineId)).addArtEngineConfig({ triggers: [], anims: [JSON.parse(Data) as Animation] }),
    );
  }
}

export default feature({ always: [answer(ArtEngineBonus, { play: playBonus }), serveTools, subscribeAutomationApi] });
