import { cellOf, keyOf } from '../../machine/answer.ts';
import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { modeRoute } from './ponies.ts';
import { boxSizes, cellsIn, highIcons, jackpotIcons, maxSpinBonusMode, maxSpinBox, richnessOf } from './win-box.ts';

const [reels, rows] = [5, 3];
const jackpotChance = 0.006;
const tiers = Object.keys(jackpotIcons).map((icon, i): [number, number] => [Number(icon), [20, 7, 1.5, 0.15][i]!]);
/** Of a pony that joins in the frame, by the mode of the free spins. */
const ponyInFreeSpins: Readonly<Record<number, number>> = { 0: 0.35, [maxSpinBonusMode]: 0.9 };

const ride = kept('carousel', () => ({ mode: boxSizes.length - 1, box: { size: 0, position: { x: 0, y: 0 } }, isJackpotSure: false }));

const isMaxSpin = ({ kind, state: { freeSpins } }: ServerSpin) => kind === 'freeSpin' && freeSpins.mode === maxSpinBonusMode;

function placeBox(spin: ServerSpin): string[] {
  const mine = ride(spin);
  const { random } = spin;
  const size = boxSizes[mine.mode]!;
  mine.box = { size, position: { x: random.next(reels - size + 1), y: random.next(rows - size + 1) } };
  if (isMaxSpin(spin)) mine.box = { size: maxSpinBox.boxSize, position: { x: maxSpinBox.reelIndex, y: maxSpinBox.lineIndex } };
  const { position } = mine.box;
  return cellsIn({ boxSize: mine.box.size, reelIndex: position.x, lineIndex: position.y, isMaxSpin: false }).map(keyOf);
}

export const serverRules: ServerRules = {
  features: {
    betModeSelector: {
      atRest: {
        [modeRoute]: (spin) => {
          const mode = Number(spin.args['featureMode']);
          if (!(mode in boxSizes))
            throw new Error(`"${spin.args['featureMode']}" is no size of the frame: it should be 0 to ${boxSizes.length - 1}.`);
          ride(spin).mode = mode;
        },
      },
      tell: (spin) => void (spin.own['betMode'] = ride(spin).mode),
    },
    winbox: {
      icons: { 12: 0.006, 13: 0.01, 14: 0.014 },
      always: (spin) => {
        const mine = ride(spin);
        if (spin.kind === 'bonus') return;
        const inside = placeBox(spin);
        const plain = spin.cells.filter((cell) => isPlain(spin, cell));
        const lay = (cells: readonly string[], icon: number) => cells.length > 0 && spin.set(spin.random.pick(cells)!, icon);
        if (spin.kind === 'freeSpin' && spin.random.chance(ponyInFreeSpins[spin.state.freeSpins.mode] ?? 0))
          lay(
            plain.filter((cell) => inside.includes(cell)),
            spin.random.pick(Object.keys(highIcons).map(Number))!,
          );
        // The frame is as likely to catch a jackpot, however small it is.
        if (mine.isJackpotSure || (!spin.deal && spin.random.chance(jackpotChance))) {
          const caughtNow = mine.isJackpotSure || spin.random.chance(0.4);
          lay(
            plain.filter((cell) => inside.includes(cell) === caughtNow),
            mine.isJackpotSure ? tiers[0]![0] : spin.random.weighted(tiers),
          );
          mine.isJackpotSure = false;
        }
        const found = [...spin.find(...Object.keys(highIcons).map(Number), ...Object.keys(jackpotIcons).map(Number))];
        for (const cell of found.filter((each) => inside.includes(each))) {
          const tier = jackpotIcons[spin.iconAt(cell)];
          if (tier) winJackpot(spin, tier);
          else spin.pay(highIcons[spin.iconAt(cell)]! * richnessOf(mine.box.size));
        }
      },
      tell: (spin) => {
        const { box } = ride(spin);
        spin.own['ponyPayouts'] = Object.fromEntries(
          Object.entries(highIcons).map(([icon, bets]) => [icon, boxSizes.map((size) => bets * richnessOf(size))]),
        );
        if (box.size && !isMaxSpin(spin)) spin.own['winBox'] = box;
      },
      deals: {
        ponies: (spin) =>
          spin.cells.forEach((cell) => spin.set(cell, cellOf(cell).line === 1 ? 12 + (cellOf(cell).reel % 3) : spin.iconAt(cell))),
        jackpotPony: (spin) => void (ride(spin).isJackpotSure = true),
      },
    },
  },
};
