import type { Spin } from '../../machine/answer.ts';

/** A planet that holds its reels for one respin, and respins that hold coins. */
export const [ordinaryRespinModeId, coinGrabRespinModeId] = [1, 2] as const;
const modeByRoute: Readonly<Record<string, number>> = { reSpin: ordinaryRespinModeId, coinGrab: coinGrabRespinModeId };
const respinModeKey = 'respinMode';

/** The machine service names a route. The rest of the machine knows the mode as a state of the answer. */
export const respinModeByRoute = ({ route, states }: Spin): Partial<Spin> => {
  const mode = modeByRoute[route.next];
  return mode === undefined
    ? {}
    : { states: [...states, { featureType: 'FEATURE_MODE', featureId: 0, values: { [respinModeKey]: mode } }] };
};

export const respinModeId = (spin: Pick<Spin, 'states'> | undefined): number =>
  Number(spin?.states.findLast(({ values }) => respinModeKey in values)?.values[respinModeKey] ?? 0);

const wasCoinGrab = ({ route }: Pick<Spin, 'route'>) => modeByRoute[route.current] === coinGrabRespinModeId;
export const isLastCoinGrabSpin = (spin: Pick<Spin, 'route' | 'next'>): boolean => wasCoinGrab(spin) && spin.next !== 'respin';
/** One kind of respins has led to the other. */
export const changesMode = (spin: Spin): boolean =>
  spin.was === 'respin' && spin.next === 'respin' && modeByRoute[spin.route.current] !== respinModeId(spin);
