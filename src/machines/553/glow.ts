import { cellOf, type Grid, keyOf, type Spin } from '../../machine/answer.ts';
import { coinsByIcon, coinsOf } from '../../machine/kit/coins.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { play, replaceIcon } from '../../machine/screen.ts';
import { cashIcons, fakeIconId, fastCashGlowIconIndexes, jackpotIcons, night, tip } from './icons.ts';

/** Whether the reels of the game alone have turned. */
const isBaseGame = ({ playing }: Pick<Spin, 'playing'>): boolean => playing.length === 1 && playing[0] === 0;

const hide = (icons: Grid, spin: Spin): Grid =>
  isBaseGame(spin) ? icons.map((lines) => lines.map((icon) => (fastCashGlowIconIndexes.includes(icon) ? fakeIconId : icon))) : icons;

/** What a coin carries comes to light when the coin grab begins. */
export const hiddenGlow = feature({
  play: {
    respinsBegin: (spin) =>
      isBaseGame(spin) &&
      coinsOf(spin).flatMap(({ position }) => {
        const cell = cellOf(position);
        const icon = iconIn(spin, cell);
        return fastCashGlowIconIndexes.includes(icon) ? [replaceIcon(cell, icon), play(keyOf(cell), 'win')] : [];
      }),
  },
  takes: [...cashIcons, fakeIconId],
  brings: {
    converters: [coinsByIcon({ coins: [tip], jackpots: jackpotIcons })],
    opening: [hide],
    stops: [hide],
    pictures: {
      [tip]: '553-tip',
      [fakeIconId]: '553-dark-tip',
      [night.targets[0]]: '553-window',
      [night.targets[1]]: '553-dark-window',
      ...Object.fromEntries(Object.entries(jackpotIcons).map(([icon, tier]) => [icon, `553-${tier}-tip`])),
    },
  },
});
