import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { scrollGamesTable } from '../../../lobby/hall/api.ts';
import { Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { openArena } from './arena.ts';
import { tutorialType } from './help.ts';
import { questOf } from './stand-in.ts';

/** So many islands are won, and on the next so many missions are done. */
const sailed =
  (islands: number, missions = 0) =>
  (player: Player): void => {
    questOf(player).path.islands.forEach((island, i) => {
      if (i > islands) return;
      island.difficulty = (['EASY', 'MEDIUM', 'HARD', 'MEDIUM'] as const)[i]!;
      if (i < islands) island.isCollected = true;
      const all = island.machines.flatMap((machine) => machine.missions);
      all.slice(0, i < islands ? all.length : missions).forEach((mission) => (mission.progress = mission.target));
      for (const machine of island.machines) machine.isCollected = machine.missions.every(({ progress, target }) => progress === target);
    });
  };

async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Local');
  await openArena(host);
}

const inMachine = (player: Player): void => {
  sailed(0, 1)(player);
  const machine = questOf(player).path.islands[0]!.machines[0]!;
  machine.machineId = 11_007;
  machine.missions = machine.missions.map((mission) => ({ ...mission, machines: [11_007] }));
};

export default stories(
  { opens, sees: 'headerRewards' },
  {
    firstVisit: { opens: (host) => openArena(host) },
    difficulty: { taps: ['playBtn'], sees: 'amountTxt' },
    firstIsland: sailed(0, 4),
    jungle: sailed(1, 7),
    volcano: { given: (player) => (sailed(2, 1)(player), grant(player, [item(SkuId.QUEST_BOOSTER, { durationSec: 1800 })])) },
    ruins: sailed(3, 3),
    boosterBought: { given: sailed(0, 1), taps: ['buyBtn', 'okBtn'], sees: 'tooltipText' },
    enterScreen: { given: sailed(0, 1), taps: ['playBtn'], sees: 'ruleTxt' },
    inLobby: {
      given: sailed(0, 1),
      opens: (host) => scrollGamesTable(host, { itemId: 'preview QUEST_V3', isImmediate: true }),
      sees: 'framePlayBtn',
      isInRoom: true,
    },
    inMachine: { given: inMachine, machine: 11_007, opens() {}, sees: 'lineRuleTxt', isInRoom: true },
    freeSpinsWait: {
      given: inMachine,
      machine: 11_007,
      forces: ['freeSpins'],
      async opens(host) {
        while (!(await host.next(Machines.activities)).areFreespinsActive);
        host.publish(Machines.leave, { to: 11_007 });
      },
      taps: ['spinBtn'],
      sees: 'quest_free_spins',
      warns: /connection is not connected/, // the series goes on while the player leaves, and so does what the server tells of it
    },
    machineWon: {
      given: (player) => (
        inMachine(player),
        questOf(player).path.islands[0]!.machines[0]!.missions.forEach((one) => (one.progress = one.target))
      ),
      sees: 'okBtn',
    },
    islandWon: {
      given: (player) => (sailed(1)(player), (questOf(player).path.islands[0]!.isCollected = false)),
      sees: 'winLine',
    },
    allWon: { given: sailed(4), sees: 'nextBtn' },
  },
);
