import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { fewestLines, lines, wall } from './floors.ts';
import { blueIconId, goldIconId } from './heist.ts';

const lootForFloor = 10;
const lootNeeded = 30;
const [mostInSpins, fewestInFreeSpins, lootForFloorInFreeSpins] = [6, 6, 3];
const heistChance = 0.16;
const [least, most] = [2, 4];
const goldChance = 0.2;
const freeSpinsOfHeist = 8;

const vault = keptForBet('vault', () => ({ height: fewestLines as number, loot: 0, inSeries: 0, isSure: false }));

/** So few lines would seldom pay: this often a reel comes to rest on what lies beside it. */
const goesAlong = 0.75;

/** Only the lowest lines play, and all that a player waits for lies there. */
function closeUpperFloors({ grid, rulebook: { paying, fields }, random }: ServerSpin, height: number): void {
  grid.forEach((icons, reel) => {
    const beside = reel > 0 && reel < 3 && random.chance(goesAlong) ? grid[reel - 1]!.slice(-height) : [];
    const strip = fields[0]!.strips[reel]!;
    const isSpecial = (icon: number) => !paying.includes(icon);
    const [first, ...others] = icons;
    const plain = [first!, ...others.filter((icon) => !isSpecial(icon))];
    const wanted = [
      ...others.filter(isSpecial),
      ...plain.toSorted((a, b) => Number(beside.includes(b)) - Number(beside.includes(a))),
    ].slice(0, height);
    while (wanted.length < height) wanted.push(random.pick(strip.filter((icon) => !isSpecial(icon)))!);
    icons.splice(0, Infinity, ...Array<number>(lines - height).fill(wall), ...wanted);
  });
}

function steal(spin: ServerSpin, isSure: boolean): number {
  const plain = spin.cells.filter((cell) => isPlain(spin, cell));
  const cells = spin.random.sample(plain, isSure ? most : spin.random.nextInRange(least, most + 1));
  for (const cell of cells) spin.change(cell, spin.random.chance(goldChance) ? goldIconId : blueIconId);
  return cells.length;
}

/** Without it nobody could tell which lines have played. */
const tellHeight = (spin: ServerSpin) => void (spin.own['gameFieldHeight'] = vault(spin).height);

export const serverRules: ServerRules = {
  features: {
    floors: {
      always: (spin) => {
        const mine = vault(spin);
        if (spin.kind === 'bonus') return;
        if (spin.kind === 'spin') {
          if (mine.loot >= lootNeeded) mine.loot = 0;
          mine.inSeries = 0;
          mine.height = Math.min(mostInSpins, fewestLines + Math.floor(mine.loot / lootForFloor));
        } else mine.height = Math.min(lines, fewestInFreeSpins + Math.floor(mine.inSeries / lootForFloorInFreeSpins));
        closeUpperFloors(spin, mine.height);
        tellHeight(spin);
      },
      tell: tellHeight,
    },
    heist: {
      always: (spin) => {
        const mine = vault(spin);
        if (spin.kind === 'freeSpin' && spin.state.freeSpins.left === 0 && mine.loot >= lootNeeded) mine.loot = 0;
        if (spin.kind === 'bonus' || !(mine.isSure || (!spin.deal && spin.random.chance(heistChance)))) return;
        const stolen = steal(spin, mine.isSure);
        mine.isSure = false;
        if (spin.kind === 'freeSpin') mine.inSeries += stolen;
        else mine.loot += stolen;
        if (spin.kind !== 'spin' || mine.loot < lootNeeded) return;
        spin.mark('FreeSpinTrigger', spin.find(blueIconId, goldIconId));
        spin.winFreeSpins(freeSpinsOfHeist);
      },
      tell: (spin) => vault.tell(spin, ({ loot }) => ({ heistCounter: { currentAmount: Math.min(lootNeeded, loot) } })),
      deals: {
        heist: (spin) => void (vault(spin).isSure = true),
        greatHeist: (spin) => void Object.assign(vault(spin), { isSure: true, loot: lootNeeded - 1 }),
      },
    },
  },
};
