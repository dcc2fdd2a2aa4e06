import { areaOf, type Cell, cells, keyOf, own, type Spin } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { range } from '../../runtime/numbers.ts';
import { byKey, int, list, maybe, num } from '../../runtime/record.ts';

/** Ponies with what our own server pays for them in the largest box, in bets, and those that carry a jackpot. */
export const highIcons: Readonly<Record<number, number>> = { 12: 2, 13: 1, 14: 0.5 };
export const jackpotIcons: Readonly<Record<number, string>> = { 21: 'mini', 22: 'minor', 23: 'major', 24: 'grand' };
/** Of the free spins with the largest box. */
export const maxSpinBonusMode = 1;

/** So many cells wide and high: the player's choice. A small one pays as much more as it catches fewer ponies. */
export const boxSizes = [1, 2, 3] as const;
const largest = boxSizes.at(-1)!;
export const richnessOf = (size: number): number => (largest / size) ** 2;

export interface WinBox {
  readonly boxSize: number;
  readonly reelIndex: number;
  readonly lineIndex: number;
  readonly isMaxSpin: boolean;
}
export const maxSpinBox: WinBox = { boxSize: largest, reelIndex: 1, lineIndex: 0, isMaxSpin: true };
const noBox: WinBox = { boxSize: 0, reelIndex: 0, lineIndex: 0, isMaxSpin: false };

const winBox = own('winBox', maybe({ size: int, position: { x: int, y: int } }));

export function winBoxOf(spin: Spin): WinBox {
  const told = winBox(spin);
  if (!told) return spin.freeSpins.total > 0 && spin.freeSpins.mode === maxSpinBonusMode ? maxSpinBox : noBox;
  const { size: boxSize, position } = told;
  const [reelIndex, lineIndex] = [position.x, position.y];
  const isMaxSpin = boxSize === maxSpinBox.boxSize && reelIndex === maxSpinBox.reelIndex && lineIndex === maxSpinBox.lineIndex;
  return { boxSize, reelIndex, lineIndex, isMaxSpin };
}

export const cellsIn = ({ boxSize, reelIndex, lineIndex }: WinBox): Cell[] =>
  range(boxSize).flatMap((across) => range(boxSize).map((down) => ({ reel: reelIndex + across, line: lineIndex + down })));
export const areaOfBox = (box: WinBox): string => areaOf(cellsIn(box));

/** Those that have come to lie in the box, and pay. */
export function caught(spin: Spin) {
  const inside = cellsIn(winBoxOf(spin));
  const special = [...Object.keys(highIcons), ...Object.keys(jackpotIcons)].map(Number);
  return spin.was === 'start' || spin.was === 'bonus'
    ? []
    : cells(spin, ...special).filter(({ reel, line }) => inside.some((cell) => cell.reel === reel && cell.line === line));
}

/** What ponies pay in each size of the box, in bets, by their icons. */
const payouts = own('ponyPayouts', byKey(list(num)));
/** What a pony pays, where the server says so for all of its kind. */
export function payoutOf(spin: Spin, icon: number, boxSize: number, baseBet: number): number | undefined {
  const bets = payouts(spin)[icon]?.[boxSizes.findIndex((size) => size === (boxSize || largest))];
  return bets === undefined ? undefined : Math.round(bets * baseBet);
}
export const writtenOn = (spin: Spin, cell: Cell): number | undefined =>
  spin.values.find(({ position }) => position === keyOf(cell))?.coins;

const winSounds: readonly (readonly [icon: number, sound: string])[] = [
  ...Object.keys(jackpotIcons).map((icon) => [Number(icon), 'pony_jackpot'] as const),
  [12, 'pony_gold'],
  [13, 'pony_silver'],
  [14, 'pony_silver'],
];
const landedSounds: typeof winSounds = [
  [15, 'ticket_lands'],
  [12, 'pony_lands'],
  [13, 'pony_lands'],
];
const soundIn = (table: typeof winSounds, icon: number) => table.find(([id]) => id === icon)?.[1] ?? '';

interface Landed {
  readonly iconId: number;
  readonly reelIndex: number;
}
/** The first icon with a sound of its own is heard as a win. A reel lands like its first icon, also if that is silent. */
export function soundsOf(groups: readonly { readonly icons: readonly Landed[] }[]) {
  const icons = groups.flatMap((group) => group.icons);
  const landedSoundIdByReelId = new Map<number, string>();
  for (const { iconId, reelIndex } of icons)
    if (!landedSoundIdByReelId.has(reelIndex)) landedSoundIdByReelId.set(reelIndex, soundIn(landedSounds, iconId));
  return { winSoundId: icons.map(({ iconId }) => soundIn(winSounds, iconId)).find(Boolean) ?? '', landedSoundIdByReelId };
}
export const landedOn = (spin: Spin, found: readonly Required<Cell>[]) => ({
  icons: found.map((cell) => ({ iconId: iconIn(spin, cell), reelIndex: cell.reel })),
});
