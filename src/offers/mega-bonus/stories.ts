import { MegaBonus } from '../../lobby/bottom-bar/api.ts';
import type { Host } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { stories } from '../../stand-in/story.ts';
import { megaOf } from './stand-in.ts';

const regular = (host: Host) => host.ask(MegaBonus.playRegular, { isRestore: false });
const golden = (host: Host) => host.ask(MegaBonus.playGoldenSpin, { isRestore: true });

export default stories(
  { given: (player) => (megaOf(player).collected = 3), opens: regular, mustBePlayed: true },
  {
    wheel: { sees: 'hint' },
    won: { taps: ['spinBtn'], sees: 'resultTxt' },
    'golden offer': {
      taps: ['spinBtn', 'collectBtn'],
      sees: 'mainSkuTxt',
      closes: ['closeBtn', 'leaveBtn'],
    },
    'are you sure': {
      taps: ['spinBtn', 'collectBtn', 'closeBtn'],
      sees: 'maxWinTxt',
      closes: ['leaveBtn'],
    },
    'golden spin': {
      given: (player) => grant(player, [item(SkuId.GOLDEN_SPIN, { configurationId: 103 })]),
      opens: golden,
      taps: ['spinBtn'],
      sees: 'resultTxt',
      closes: ['collectBtn'],
    },
  },
);
