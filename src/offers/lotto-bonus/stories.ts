import { clubOf } from '../../features/social/club/stand-in.ts';
import { BonusPanel, LottoBonus } from '../../lobby/bottom-bar/api.ts';
import { clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { days } from '../../stand-in/time.ts';
import { lottoOf } from './stand-in.ts';

const free = (host: Host) => host.ask(LottoBonus.playFree, { isRestore: false, openSource: 'LOBBY_BONUS' });
const deluxe = (host: Host) => host.ask(LottoBonus.playDeluxe, { isRestore: true, openSource: 'LOBBY_BONUS' });

/** To whom the club brings more. */
const member = (player: Player) => void Object.assign(clubOf(player), { level: 2, endsAt: clock.now() + days(9) });

export default stories(
  { mustBePlayed: true },
  {
    soon: {
      given: (player) => (lottoOf(player).days = 3),
      opens: (host) => host.publish(BonusPanel.lottoSoonShown),
      sees: 'soonTxt',
      mustBePlayed: false,
    },
    free: { given: (player) => (member(player), (lottoOf(player).days = 5)), opens: free, sees: 'btnShuffle' },
    won: { given: (player) => (lottoOf(player).days = 5), opens: free, taps: ['btnShuffle'], sees: 'btn_collect' },
    'deluxe offer': {
      given: (player) => (member(player), (lottoOf(player).isOffered = true)),
      opens: (host) => host.ask(LottoBonus.playDeluxe, { isRestore: false, openSource: 'LOBBY_BONUS' }),
      sees: 'mainSkuTxt',
      closes: ['closeBtn', 'leaveBtn'],
    },
    'deluxe won': {
      given: (player) => grant(player, [item(SkuId.LOTTO_BONUS_DELUXE, { configurationId: 203 })]),
      opens: deluxe,
      taps: ['btnShuffle'],
      sees: 'btn_collect',
      closes: ['btn_collect'],
    },
  },
);
