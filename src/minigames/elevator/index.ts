import { featureInfoSkin, infoPages } from '../../features/shared/feature-info/api.ts';
import { Recovery, recoverable } from '../../features/shared/recovery/api.ts';
import { feature } from '../../framework/feature.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { rulesPage } from '../../framework/toolkit/info-pages.ts';
import { routeErrorPopup } from '../../framework/toolkit/popups.ts';
import { answer, whileAnswered } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { shared } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import { HeroGames } from '../hero-games/api.ts';
import { Elevator, type ElevatorPreview, type StartElevator } from './api.ts';
import { heroOf, loadExistingGames } from './games.ts';
import type { ElevatorGameInfo } from './model.ts';
import { followLatePicks } from './paid-pick.ts';
import { playRide } from './ride.ts';
import { ElevatorServer } from './server.ts';
import { castleRide, ElevatorLevelSettings, infoPagesTag, infoSkinId, recoveryType, supportedHeroMiniGames } from './settings.ts';
import { night } from './theme.ts';

const log = logger('Elevator', Category.FEATURE);

/** Goes on with a ride that is open, the one asked for first; otherwise begins one if the hero has rested. */
async function start(host: Host, { heroId, gameType, activationSource }: StartElevator, gameId?: string): Promise<boolean> {
  const hero = await heroOf(host, { heroId, gameType });
  const open = async (id?: string) => {
    const rides = await loadExistingGames(host, hero);
    return rides.find((ride) => ride.gameId === id) ?? rides[0];
  };
  log.info(`Elevator game of hero ${heroId} is started from ${activationSource}`);
  const otherwise = {
    PANEL_WIDGET: () => begin(host, heroId, open),
    REWARD: () => waitForRide(host, open),
    RECOVERY: async () => undefined,
  };
  const ride = (await open(gameId)) ?? (await otherwise[activationSource]());
  return ride !== undefined && playRide(host, ride, activationSource === 'RECOVERY');
}

/** The server may need a moment to give what the player has just won. */
async function waitForRide(host: Host, open: () => Promise<ElevatorGameInfo | undefined>) {
  const ride = await covered(host, async (me) => {
    await me.delay(2000);
    return open();
  });
  if (!ride) await routeErrorPopup(host);
  return ride;
}

async function begin(host: Host, heroId: number, open: (id: string) => Promise<ElevatorGameInfo | undefined>) {
  const begun = await host.ask(HeroGames.activate, { heroId });
  if (begun) return open(begun.gameId);
  await host.show(GenericPopup, {
    title: words(host, 'elevator_title'),
    lines: [words(host, 'elevator_rests')],
    buttons: [words(host, 'popups_btnName_Ok')],
    picture: 'ui/clock',
  });
  return undefined;
}

async function preview(host: Host, { gameType: type }: { readonly gameType: string }): Promise<ElevatorPreview | undefined> {
  try {
    return (await host.ask(ElevatorServer.preview, { type })).preview;
  } catch (error) {
    if (host.ended) throw error;
    log.error('Something goes wrong with getting game preview --> ', error);
    return undefined;
  }
}

function registerHeroGames(host: Host): void {
  whileAnswered(host, HeroGames.register, async (me) => {
    try {
      await me.ask(HeroGames.register, { heroGameConfigs: supportedHeroMiniGames });
    } catch (error) {
      if (!me.ended) log.error("_settings.SupportedHeroMiniGames didn't registerd", error);
    }
  });
}

/** Two taps open one lift, and a ride that is open is not opened again. */
function elevator(host: Host): void {
  const startOnce = shared(host, (_, place: Host, asked: StartElevator, gameId?: string) => start(place, asked, gameId));
  answer(Elevator, { start: async (me, asked) => (await startOnce(me, asked)) ?? false, preview })(host);
  // Whoever has left in the middle finds the floor again, and is brought back once.
  const broughtBack = new Set<string>();
  host.on(Recovery.publishRecoverableTypes, async ({ recoverableTypes }) => {
    const gameId = recoverable(recoverableTypes, recoveryType);
    if (gameId === undefined || broughtBack.has(gameId)) return;
    broughtBack.add(gameId);
    await interrupt(host, { rank: 'recovery' }, (me) => startOnce(me, { ...castleRide, activationSource: 'RECOVERY' }, gameId));
  });
  host.publish(Recovery.requestRecoveryFeaturesUpdate);
}

const rules = (host: Host) => [
  rulesPage(
    { icon: 'MiniGame/Elevator/door-REGULAR', text: words(host, 'elevator_ruleDoor') },
    { icon: 'MiniGame/Elevator/bomb', text: words(host, 'elevator_ruleBomb') },
    { icon: 'ui/gift', text: words(host, 'elevator_ruleGrab', ElevatorLevelSettings.grabAndGoActivationLevel + 1) },
  ),
];

export default feature({
  always: [
    registerHeroGames,
    followLatePicks,
    elevator,
    featureInfoSkin({ skinId: infoSkinId, theme: night }),
    ...supportedHeroMiniGames.map(({ heroId }) => infoPages(infoPagesTag(heroId), rules)),
  ],
});
