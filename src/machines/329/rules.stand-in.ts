import { gameRoute } from '../../machine/answer.ts';
import { scattersOf, wildsOf } from '../../machine/machine.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { cakes, cover, name } from './tea-party.ts';

const route = gameRoute(name);
const best = 2;
const tray = kept('tray', () => ({ minigameId: 1 }));

export const serverRules: ServerRules = {
  features: {
    teaTime: {
      // With a wild on the reels, the best there is lies beneath the covers.
      always: (spin) => {
        if (!spin.find(...wildsOf(spin.rulebook.machine)).length) return;
        spin.changes.forEach((change, i) => {
          if (change.by !== 'mysteryIcon' || change.fromIcon !== cover) return;
          const { field, reel, line } = change.position;
          spin.changes[i] = { ...change, toIcon: best };
          spin.fields[field]![reel]![line] = best;
        });
      },
    },
    freeSpins: {
      always: (spin) => {
        if (spin.state.bonus === route && spin.route !== route)
          tray(spin).minigameId = spin.find(...scattersOf(spin.rulebook.machine)).length > 3 ? 2 : 1;
      },
      tell: (spin) => void (spin.state.bonus === route && (spin.own['minigameId'] = tray(spin).minigameId)),
      deals: { bestCake: (spin) => spin.put(scattersOf(spin.rulebook.machine)[0]!, 4) },
      routes: {
        [route]: (spin) => spin.winFreeSpins(tray(spin).minigameId === 1 ? spin.random.pick(cakes)! : Math.max(...cakes)),
      },
    },
  },
};
