import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const clanTradeModule = featureModule({
  name: 'GlimCardsClanTrade',
  flags: ['wallTrade', segments.WALL_CARD_TRADE],
  restartable: true,
  load: () => import('./index.ts'),
});
