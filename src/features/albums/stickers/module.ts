/*
 * Declares two modules whose code is imported only when `load` is called; the widget's lists one
 * flag more.
 */
import { featureModule } from '../../../framework/feature.ts';

export const stickersModule = featureModule({
  name: 'GlimCardsV2.Stickers',
  flags: ['glimCardsV2'],
  restartable: true,
  load: () => import('./index.ts'),
});

export const stickersWidgetModule = featureModule({
  name: 'StickersWidgetModule',
  flags: ['glimCardsV2', 'GlimcardsStickersWidget'],
  restartable: true,
  load: () => import('./widget.ts'),
});
