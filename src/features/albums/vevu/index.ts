import { feature } from '../../../framework/feature.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { rewardKind, SkuId } from '../../../store/rewards/api.ts';
import { heroCoin } from '../../events/heroes/kit/api.ts';
import { infoPages } from '../../shared/feature-info/api.ts';
import { Vevu } from './api.ts';
import { openVevu } from './arena.ts';
import { coinsOnReels } from './reel-coins.ts';
import { emblem } from './theme.ts';
import { lowerBetAtEnd, vevuAboveBet, vevuActivation, vevuHints, vevuInvitation, vevuWidget } from './widget.ts';

const rules = (host: Host) => [
  rulesPage(...[heroCoin, 'GlimHeroes/GlimVevu/Store/bag', emblem].map((icon, i) => ({ icon, text: words(host, `vevu_rule_${i}`) }))),
];

export default feature({
  always: [
    answer(Vevu, { open: openVevu }),
    infoPages('vevu_info', rules),
    rewardKind(SkuId.VEVU_BAG, { icon: () => 'GlimHeroes/GlimVevu/Store/bag' }),
    vevuWidget,
    vevuActivation,
    lowerBetAtEnd,
  ],
  game: [vevuAboveBet, coinsOnReels, vevuInvitation, vevuHints],
});
