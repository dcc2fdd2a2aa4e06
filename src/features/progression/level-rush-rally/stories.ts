/*
 * Sets up the rally's screens as stories: each prepares a player, may let something happen on the
 * server, and names the element that must then be seen. Stories without settings of their own
 * start from the defaults, a race with no podium yet, opened directly. Those that open with
 * `knows` leave it to the event to bring up the screen.
 */
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { LevelMapSettings } from '../level-map/settings.ts';
import { tutorials } from './help.ts';
import { IndicationSettings } from './indication.ts';
import { Promo } from './promo.ts';
import { openRally } from './rally.ts';
import { rallyOf, reachPodium, runOf } from './stand-in.ts';
import { PromoSettings, rally } from './state.ts';

/** Somebody who has begun on level 13, and stands on so many podiums. */
const raced = (podiums: number) => (player: Player) => {
  player.level = 13 + podiums;
  const run = rallyOf(player);
  // Comes after the run has noted its starting points, so the player counts as having raced;
  // otherwise running out of time would only restart the clock.
  player.experience++;
  // One more level is enough for the next podium: `raced(2)` stands on level 15, holds podium 1
  // and reaches the last one at 16.
  Object.assign(run, { held: podiums - 1, milestone: { ...run.milestone, index: podiums, finishLevel: player.level + 1 } });
};
const reaches = (player: Player) => {
  player.level++;
  reachPodium(player);
};
const runsOutOfTime = (player: Player) => {
  rallyOf(player).milestone.endsAt = 0;
  // The deadline of 0 has no effect until `runOf` looks at it and ends the run.
  runOf(player);
};

async function knows(host: Host): Promise<void> {
  for (const type of Object.values(tutorials)) await skipTutorial(host, type, 'Remote');
  host.get(IndicationSettings).HasSeenLevelRushRallyIndication = true;
  host.get(LevelMapSettings).IsLevelMapOnBoardingTutorialShown = true; // or it might come first with the new level
  const { current } = await host.ask(rally);
  // Marks this race as known to the player, using the id that the server has just given.
  host.get(PromoSettings).LastSeenLevelRushRallyPromo = current?.challengeId ?? '';
}
const opens = async (host: Host) => (await knows(host), openRally(host));

export default stories(
  { isAlone: true, given: raced(0), opens, sees: 'podiumIcon' },
  {
    race: {},
    promo: { opens: async (host) => host.show(Promo, (await host.ask(rally)).current!), sees: 'raceBtn' },
    reached: { happens: reaches, opens: knows, sees: 'nextBtn', mustBePlayed: true },
    decision: { happens: reaches, opens: knows, taps: ['nextBtn'], sees: 'keepSpinningBtn', mustBePlayed: true },
    sure: {
      given: raced(1),
      happens: reaches,
      opens: knows,
      taps: ['nextBtn', 'playDidorovoBtn'],
      sees: 'quitRallyBtn',
      closes: ['quitRallyBtn'],
      mustBePlayed: true,
    },
    winner: { given: raced(2), happens: reaches, opens: knows, sees: 'playBoardBtn', mustBePlayed: true },
    timesUp: { happens: runsOutOfTime, opens: knows, sees: 'failedBtn' },
    timesUpWithBoard: { given: raced(1), happens: runsOutOfTime, opens: knows, sees: 'failedBtn', mustBePlayed: true },
  },
);
