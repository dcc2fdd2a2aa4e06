import { cellOf, cells, type Grid, keyOf, own, type Spin } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { readable } from '../../machine/wire/forms.ts';
import type { Random } from '../../runtime/random.ts';
import { byKey, flag, num, text } from '../../runtime/record.ts';

export const [bag, rainbowBag] = [1, 2] as const;
export const [scatter, ingotCashIcon, inactiveIngotCashIcon] = [13, 12, 20] as const;
/** Ingots with a jackpot on them. Ten more is the same one where it doesn't count. */
export const jackpotIcons: Readonly<Record<string, number>> = { mini: 21, minor: 22, major: 23, grand: 24 };
const inactive = 10;
/** Ingots lie on the first reels, bags on the others. */
export const firstBagReel = 2;

const coinsPerPosition = own('coinsPerPosition', byKey(num));
const jpPerPosition = own('jpPerPosition', byKey(text));
const fortuneFeature = own('fortuneFeature', flag);

const byReelThenByLine = (a: { readonly position: string }, b: { readonly position: string }) => {
  const [one, other] = [cellOf(a.position), cellOf(b.position)];
  return one.reel - other.reel || one.line - other.line;
};

/** What lies in the ingots and in the bags of this answer. */
export function featureIconData(spin: Spin) {
  const at = <T>(values: Readonly<Record<string, T>>) =>
    readable(Object.entries(values), ([key, value]) => ({ position: keyOf(cellOf(key)), value }));
  return {
    coins: at(coinsPerPosition(spin)),
    jackpots: at(jpPerPosition(spin))
      .map(({ position, value }) => ({ position, value: value.toLowerCase() }))
      .sort(byReelThenByLine),
    /** Every reel counts, whichever the player has chosen. */
    fortuneFeature: fortuneFeature(spin),
  };
}

export interface Revealed {
  readonly position: string;
  readonly type: 'Coin' | 'Jackpot';
  readonly value: number | string;
  readonly isActive: boolean;
  readonly isRainbow: boolean;
  /** Of a jackpot, among those that the answer has won. */
  readonly rewardIndex: number;
}

/** All that is opened when the server has told what the bags hold; nothing, as long as they stay closed. */
export function revealedItems(spin: Spin, activeReel: number): readonly Revealed[] {
  const { coins, jackpots, fortuneFeature: isFortune } = featureIconData(spin);
  const found = [
    ...coins.map((each) => ({ ...each, type: 'Coin' as const })),
    ...jackpots.map((each) => ({ ...each, type: 'Jackpot' as const })),
  ].sort(byReelThenByLine);
  if (spin.was === 'start' || !found.some(({ position }) => cellOf(position).reel >= firstBagReel)) return [];
  let rewards = 0;
  return found.map((each) => {
    const cell = cellOf(each.position);
    const isActive = isFortune || cell.reel <= activeReel;
    const rewardIndex = isActive && each.type === 'Jackpot' ? rewards++ : -1;
    return { ...each, isActive, isRainbow: iconIn(spin, cell) === rainbowBag, rewardIndex };
  });
}

/** The icon that lies there once it has been opened. */
export function iconFor({ value, isActive }: Pick<Revealed, 'value' | 'isActive'>): number {
  const icon = jackpotIcons[value];
  if (icon) return isActive ? icon : icon + inactive;
  return isActive ? ingotCashIcon : inactiveIngotCashIcon;
}

const special = [bag, rainbowBag, ingotCashIcon, ...Object.values(jackpotIcons), scatter];
export const specialOn = (spin: Spin, reel: number): readonly number[] =>
  cells(spin, ...special).flatMap((cell) => (cell.reel === reel ? iconIn(spin, cell) : []));

/** The first special icon of a reel says how it lands. */
export function landingSound([icon]: readonly number[], reel: number): string {
  if (icon === undefined) return '';
  if (icon === bag || icon === rainbowBag) return 'bag_lands';
  return icon === ingotCashIcon || Object.values(jackpotIcons).includes(icon) ? 'ingot_lands' : `scatter_stop_${reel}`;
}

const weights = [
  [ingotCashIcon, 40],
  [jackpotIcons['mini']!, 5],
  [jackpotIcons['minor']!, 3],
  [jackpotIcons['major']!, 2],
  [jackpotIcons['grand']!, 1],
] as const;
/** For `strips`: some of the ingots that run past have a jackpot on them. */
export const withJackpotIngots = (strips: Grid, _spin: Spin, random: Random): Grid =>
  strips.map((strip) => strip.map((icon) => (icon === ingotCashIcon ? random.weighted(weights) : icon)));
