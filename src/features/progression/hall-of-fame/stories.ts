import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { revealWidget } from '../../../framework/widgets/reveal.ts';
import { Tabs } from '../../../lobby/tabs/api.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { count } from '../../../stand-in/goals.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { buildWall } from '../../arena-games/smash-ahead/stand-in.ts';
import { openArena } from './arena.ts';
import { tellAtTab } from './notices.ts';
import { medalsOf, recordsOf, seasonOf } from './stand-in.ts';
import { tutorials } from './tutorials.ts';

/** Somebody in the middle of a season, with a cup or two and some tokens. */
function played(player: Player): void {
  const season = seasonOf(player);
  season.hasStarterKit = false;
  count(player, 'wins', 40);
  count(player, 'bigWins', 2);
  count(player, 'freeSpins', 12);
  grant(player, [item(SkuId.POINTS_MARKET_TOKEN, 135)]);
  Object.assign(recordsOf(player), { biggestWin: 1_250_000, winsInRow: 7, bestDay: 8_400_000 });
  Object.assign(medalsOf(player), {
    7: { earned: 1, progress: 2, earnedTs: [1] },
    585: { earned: 3, progress: 0, earnedTs: [1, 2, 3] },
    664: { earned: 2, progress: 5, earnedTs: [1, 2] },
  });
}

const skipTutorials = (host: Host) => Promise.all(Object.values(tutorials).map((type) => skipTutorial(host, type, 'Local')));
const opens =
  (tab?: string) =>
  async (host: Host): Promise<void> => {
    await skipTutorials(host);
    await openArena(host, tab);
  };

export default stories(
  { given: played, opens: opens(), sees: 'goBtn' },
  {
    arena: {},
    medals: { opens: opens('MACHINES'), taps: ['//machineHolder//GameButton'], sees: 'tier0Txt' },
    market: { taps: ['marketBtn'], sees: 'purchaseBtn' },
    seasonStart: { given: (player) => (seasonOf(player).hasStarterKit = true), sees: 'balanceTxt' },
    tab: { opens: skipTutorials, taps: ['//tab_HALL_OF_FAME//tabBtn'], sees: 'tabItemTxt' },
    tabInMachine: {
      machine: 664,
      given: (player) => switchFor(player, { gb20MachinePanelMain: false }), // beside the newer side panel there are no tabs
      opens: async (host) => {
        await skipTutorials(host);
        host.publish(Tabs.forceOpen, { type: 'HALL_OF_FAME', staysOpen: true });
      },
      sees: 'medalItem',
      isInRoom: true, // the tabs may come after the first call
    },
    smashAheadWidget: {
      machine: 664,
      given: (player) => void buildWall(player, true),
      opens: (host) => revealWidget(host, 'SMASH_AHEAD'),
      sees: '',
    },
    nearMedal: {
      machine: 664,
      given: (player) => (medalsOf(player)[664]!.progress = 250),
      opens: async (host) => {
        await revealWidget(host, 'HALL_OF_FAME'); // on a tablet, the list doesn't reach so far
        await tellAtTab(host.get(Session), 'NEAR_REACH');
      },
      sees: 'tooltipDescriptionTxt',
    },
  },
);
