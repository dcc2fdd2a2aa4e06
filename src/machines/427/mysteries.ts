import { Random } from '../../runtime/random.ts';
import type { Grid, Spin } from '../../machine/answer.ts';
import { undoChanges } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';

/** Each of the two hides a symbol of its own. */
export const mysteryIcons = [12, 13] as const;
export const [closedShell, hat] = mysteryIcons;

const plain = [3, 4, 5, 6, 7, 8, 9, 10, 11] as const;

/** On reels that spin they pass in stacks as whatever they have been drawn for. */
const opened = (strips: Grid, _: Spin, random: Random): Grid => {
  const into = new Map<number, number>(mysteryIcons.map((icon) => [icon, random.pick(plain)!]));
  return strips.map((strip) => strip.flatMap((icon) => (into.has(icon) ? [into.get(icon)!, into.get(icon)!, into.get(icon)!] : icon)));
};

/** Only a machine that has just been opened shows them closed. The reels stop on what the answer has put in their place. */
export const mysteries = feature({ play: {}, takes: mysteryIcons, brings: { opening: [undoChanges], strips: [opened] } });
