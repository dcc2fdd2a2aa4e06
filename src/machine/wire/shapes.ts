import { editionOf } from '../editions.ts';

const early = new Set([483, 512, 522, 524, 526, 531, 534, 535, 537, 538, 540, 543, 544, 13626]);
/** Old machines and their variants that got a high number. */
const lateLegacy = new Set([553, 573, 642, 643, 646, 647, 648, 672]);

/** Whether the machine service plays this machine. All others are played by the main server, in the legacy shape. */
export function usesMachineService(id: number): boolean {
  const own = editionOf(id);
  return early.has(own) || (own >= 547 && own <= 698 && !lateLegacy.has(own));
}
