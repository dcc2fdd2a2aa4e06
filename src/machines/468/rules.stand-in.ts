import { resetPrize } from '../../machine/kit/clash.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { clashIcons, clashMode, heroIcons, monsters } from './clash.ts';

const chanceOfClash = 0.6;
/** What a monster in view adds to the treasure of its kind, in bets. */
const tribute = 0.25;
const den = kept('den', () => ({ blows: {} as Record<number, number>, bets: {} as Record<number, number> }));
const isClash = ({ state: { freeSpins } }: Pick<ServerSpin, 'state'>) => freeSpins.total > 0 && freeSpins.mode === clashMode;

function fight(spin: ServerSpin): void {
  const mine = den(spin);
  const isStruck = spin.find(...heroIcons).length > 0;
  for (const { icon, id, blows, guards } of monsters) {
    const seen = spin.find(icon).length;
    const before = mine.blows[id] ?? 0;
    if (!seen || before >= blows) continue;
    mine.bets[id] = (mine.bets[id] ?? guards) + tribute * seen;
    if (!isStruck) continue;
    mine.blows[id] = Math.min(blows, before + seen);
    if (mine.blows[id] < blows) continue;
    resetPrize(spin, id, mine.bets[id]);
    mine.bets[id] = 0;
  }
}

const startClash = (spin: ServerSpin) => {
  spin.state.freeSpins.mode = clashMode;
  Object.assign(den(spin), { blows: {}, bets: {} });
};

export const serverRules: ServerRules = {
  features: {
    monsterClash: {
      icons: Object.fromEntries(clashIcons.map((icon) => [icon, 0.035])),
      always: (spin) => {
        if (spin.kind === 'freeSpin' && isClash(spin)) fight(spin);
        else for (const cell of spin.find(...clashIcons)) spin.setAny(cell);
      },
      tell: (spin) => {
        if (!isClash(spin)) return;
        const { blows: taken, bets } = den(spin);
        for (const { id, blows, guards } of monsters)
          spin.progressive(id, {
            PROGRESS: taken[id] ?? 0,
            PROGRESS_SIZE: blows,
            PRIZE_POOL: Math.round((bets[id] ?? guards) * spin.state.bet),
          });
      },
    },
    quest: {
      always: (spin) => {
        if (spin.kind === 'spin' && spin.freeSpinsWon && !isClash(spin) && spin.random.chance(chanceOfClash)) startClash(spin);
      },
      deals: {
        clash: (spin) => {
          if (spin.kind === 'spin') {
            spin.winFreeSpins(4);
            return startClash(spin);
          }
          const [goblin, ogre, dragon] = monsters;
          [heroIcons[0]!, goblin.icon, ogre.icon, dragon.icon, dragon.icon].forEach((icon, reel) => (spin.grid[reel]![1] = icon));
        },
      },
    },
  },
};
