/*
 * Plays the server's part for the settings and the client logs. The gift setting is kept per
 * player and read by three users: the exported check, the operator settings and the answer to a
 * change. The last two share giftSetting, so they report the same form.
 */
import { clock } from '../../../runtime/clock.ts';
import { operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days } from '../../../stand-in/time.ts';
import { UserServer } from '../../../store/requests/api.ts';
import { ClientLogsServer } from './server.ts';

/**
 * lockedUntil is a time on the clock in milliseconds; 0 lies in the past and so means unlocked.
 */
const giftOf = keeps('giftUponPurchase', () => ({ enabled: true, lockedUntil: 0 }));

/** Whether the player's friends get a gift card when they buy something. */
export const givesAfterPurchase = (player: Player): boolean => giftOf(player).enabled;

/**
 * Seconds are rounded up, so 1500 ms left are reported as 2 and the lock never looks finished
 * early. Once it has passed, the result is 0.
 */
function giftSetting(player: Player) {
  const { enabled, lockedUntil } = giftOf(player);
  return { enabled, remainingCoolDownSec: Math.max(0, Math.ceil((lockedUntil - clock.now()) / 1000)) };
}

operators({
  on: ['responsibleGamingButton', 'deleteMyAccountButton'],
  config: { links: { mirabond_site_display: 'mirabond.example' } },
  settings: { GIFT_UPON_PURCHASE: giftSetting },
});

export const settingsStandIn = standIn(
  { setSettingsValue: UserServer.setSettingsValue },
  {
    setSettingsValue(player, { name, enabled }) {
      if (name !== 'giftUponPurchase') throw new Error(`There is no setting "${name}".`);
      const gift = giftOf(player);
      // Switching off locks the setting for a day, switching on leaves it open. A change during
      // the lock is ignored without an error, and the answer then shows the unchanged setting.
      if (clock.now() >= gift.lockedUntil) Object.assign(gift, { enabled, lockedUntil: enabled ? 0 : clock.now() + days(1) });
      return { giftUponPurchase: giftSetting(player) };
    },
  },
);

/** There is no support here to read the lines, so they are not kept. */
export const clientLogsStandIn = standIn(ClientLogsServer, {
  upload: ({ id }) => ({ reference: `LOG-${id}-${Math.floor(clock.now()).toString(36).toUpperCase()}` }),
});
