import { featureModule, hasFlag } from '../../framework/feature.ts';

/** Each of them lets the player into the lift in a way of its own. */
const ways = ['glimShowCastleMiniGame', 'elevator-mini-game.as-sku'] as const;

export const elevatorModule = featureModule({
  name: 'ElevatoMiniGame',
  flags: [],
  when: (session) => ways.some((flag) => hasFlag(session, flag)),
  load: () => import('./index.ts'),
});

export const elevatorWidgetModule = featureModule({
  name: 'ElevatoMiniGameWidget',
  flags: ['glimShowCastleMiniGame'],
  load: () => import('./widget.ts'),
});

export const elevatorAsSkuModule = featureModule({
  name: 'ElevatorMiniGameAsSku',
  flags: ['elevator-mini-game.as-sku'],
  load: () => import('./as-sku.ts'),
});
