import { featureModule } from '../../framework/feature.ts';

export const elevatorModule = featureModule({
  name: 'ElevatoMiniGame',
  flags: [],
  anyOf: ['glimShowCastleMiniGame', 'elevator-mini-game.as-sku'], // each lets the player into the lift in a way of its own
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
