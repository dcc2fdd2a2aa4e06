import { featureState, type Spin } from '../../machine/answer.ts';
import { maybe, int } from '../../runtime/record.ts';

/** The coins move up to one roof, or to two. */
export const [multiCoinGrabRespin, superMultiCoinGrabRespin] = [1, 2] as const;
const roofs: Readonly<Record<number, readonly number[]>> = { [multiCoinGrabRespin]: [1], [superMultiCoinGrabRespin]: [1, 2] };
export const allRoofs = [1, 2] as const;

const mode = featureState('FEATURE_MODE', { respinMode: maybe(int) });
export const respinModeOf = (spin: Pick<Spin, 'states'>): number => mode(spin).respinMode ?? 0;
export const roofsIn = (respinMode: number): readonly number[] => roofs[respinMode] ?? [allRoofs[0]];

export const startSceneOf = (respinMode: number): string =>
  `slot/coinGrab/popups/start_${respinMode === superMultiCoinGrabRespin ? 'super_multi' : 'multi'}@.object`;
