import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { scrollGamesTable } from '../../../lobby/hall/api.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { reaches } from '../../../runtime/observable.ts';
import { item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId } from '../../../store/rewards/api.ts';
import { featurePreviews } from '../../shared/lobby-feature-preview/api.ts';
import { openArena, tutorialType } from './arena.ts';
import { widgetTutorial } from './join.ts';
import { SeasonOverPopup } from './popups.ts';
import { joinsRace, lavaRaceOf } from './stand-in.ts';

const onStone =
  (stone: number, status: 'RACING' | 'FALLEN' | 'FINISHED' = 'RACING') =>
  (player: Player) => {
    joinsRace(player);
    const race = lavaRaceOf(player);
    Object.assign(race, { stone, status, since: clock.now(), collected: stone > 0 ? [item(SkuId.COINS, 1_500_000 * stone)] : [] });
    const now = race.goals[stone];
    if (now) now.progress = 0.7 * now.target;
  };

async function opens(host: Host): Promise<void> {
  for (const one of [tutorialType, widgetTutorial]) await skipTutorial(host, one, 'Remote');
  await openArena(host, false);
}

export default stories(
  { opens, isAlone: true, sees: 'missionTxt', closes: ['closeBtn'] },
  {
    race: { given: onStone(3), sees: 'skuTxt' },
    join: { sees: 'joinBtn', closes: ['closeBtn'] },
    leaving: { given: onStone(4), taps: ['giveUpBtn'], sees: 'stayBtn', closes: ['stayBtn', 'closeBtn'] },
    fallen: { given: onStone(2, 'FALLEN'), sees: 'collectBtn', mustBePlayed: true },
    'fallen at once': { given: onStone(0, 'FALLEN'), sees: 'okBtn', mustBePlayed: true },
    island: { given: onStone(6, 'FINISHED'), sees: 'collectBtn', mustBePlayed: true },
    explained: { given: onStone(0), opens: (host) => openArena(host, false), sees: 'bubbleTxt', closes: ['back', 'closeBtn'] },
    over: { opens: (host) => host.show(SeasonOverPopup), sees: 'okBtn', closes: ['okBtn'] },
    'in the hall': {
      given: onStone(2),
      async opens(host) {
        await reaches(host, host.get(featurePreviews), (all) => all.some(({ type }) => type === 'LAVA_PLAYLIST'));
        scrollGamesTable(host, { itemId: 'preview LAVA_PLAYLIST', isImmediate: true });
      },
      sees: '//playlist//*[@text]',
      isInRoom: true,
      closes: [],
    },
    'beside the reels': { given: onStone(2), machine: 585, opens: () => {}, sees: 'stoneTxt', isInRoom: true, closes: [] },
  },
);
