import { cells, type IconValue, keyOf, own, type Spin } from '../../machine/answer.ts';
import { readable } from '../../machine/wire/forms.ts';
import { cellByNumbers } from '../../machine/wire/machine-service.ts';
import { byKey, text } from '../../runtime/record.ts';

export const [wild, coin, die] = [0, 12, 13] as const;
/** A coin with a jackpot on it comes down as that jackpot. */
export const jackpotIcons: Readonly<Record<string, number>> = { mini: 21, minor: 22, major: 23, grand: 24 };

const jpCoinPerPosition = own('jpCoinPerPosition', byKey(text));

/** A converter: the server may tell a coin's jackpot only by its cell, on whichever field it counts that. */
export function withJackpotCoins(spin: Spin): Partial<Spin> {
  const told = readable(Object.entries(jpCoinPerPosition(spin)), ([key, name]): IconValue => {
    const { reel, line } = cellByNumbers(key);
    const field = spin.playing.find((each) => spin.fields[each]?.[reel]?.[line] !== undefined) ?? 0;
    return { position: keyOf({ field, reel, line }), type: 'jackpot', value: name.toLowerCase(), coins: 0, added: 0 };
  }).filter(({ value }) => value in jackpotIcons);
  const known = new Set(told.map(({ position }) => position));
  return { values: [...spin.values.filter(({ position }) => !known.has(position)), ...told] };
}

/** Coins pay where a wild is on the reels with them. */
export function coinsWithWild(spin: Spin) {
  const coinIcons = cells(spin, coin);
  return { coinIcons, isEnabled: coinIcons.length > 0 && cells(spin, wild).length > 0 };
}
/** A die rolls for them, too. */
export const isWorthAShow = (spin: Spin): boolean => spin.was !== 'start' && coinsWithWild(spin).isEnabled && cells(spin, die).length > 0;
