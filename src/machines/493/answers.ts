import { featureState, type Spin } from '../../machine/answer.ts';
import { int } from '../../runtime/record.ts';

const mode = featureState('FEATURE_MODE', { SCGLayoutId: int });

/** Respins that the map has brought, with a layout of coins to begin with. */
export const isSuperCoinGrab = (spin: Pick<Spin, 'states'>): boolean => mode(spin).SCGLayoutId > 0;

/** A game outside the machine has already told what they begin with. */
export const hasExternalBonusReward = ({ states }: Pick<Spin, 'states'>): boolean =>
  'EXTERNAL_GAME_COMBINATIONWINAMOUNT' in (states.find(({ featureType }) => featureType === 'RESPIN')?.values ?? {});
