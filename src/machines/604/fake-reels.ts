/** Runs past as one of the wagons, whichever it likes. */
export const mysteryIcon = 13;

const [wild, lengths] = [1, [70, 77, 79, 77, 97]];
const common = [2, 9, 5, 10, 3, 8, mysteryIcon, 6, 7, 4];

/** Four of the reels have a run of five wilds. */
export const initialFakeReels: readonly (readonly number[])[] = lengths.map((length, reel) => {
  const wilds = reel ? Array<number>(5).fill(wild) : [];
  const others = Array.from({ length: length - wilds.length }, (_, i) => common[(i * (reel % 2 ? 3 : 7) + 2 * reel) % common.length]!);
  return [...others.slice(0, 20), ...wilds, ...others.slice(20)];
});
