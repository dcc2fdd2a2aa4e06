import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { openLevelRush } from './popup.ts';
import { LevelRushSettings } from './settings.ts';
import { levelRushOf, reachStars } from './stand-in.ts';
import { levelRush } from './state.ts';

/** Somebody who has begun on level 10 and climbed since then. */
const climbed = (levels: number) => (player: Player) => {
  player.level = 10;
  levelRushOf(player);
  player.level += levels;
  reachStars(player);
};

/** The goal is level 18, with a star on every second level. */
function shortened(player: Player): void {
  const rush = levelRushOf(player);
  rush.goalLevel = 18;
  for (const [i, star] of rush.stars.entries()) star.level = 12 + 2 * i;
}

async function opens(host: Host): Promise<void> {
  host.get(LevelRushSettings).LastSeenLevelRush = (await host.ask(levelRush))!.challengeId;
  await openLevelRush(host);
}

export default stories(
  { given: climbed(0), opens, sees: 'btnYouAreHere' },
  {
    goal: {},
    shortWay: { given: shortened },
    starWaits: { given: climbed(4), sees: 'btnYourGoal' },
    heatStar: { taps: ['starBtn'], sees: 'starsTooltips' },
    inBar: { given: climbed(4), opens: () => {}, sees: 'levelRushBtn', isInRoom: true },
  },
);
