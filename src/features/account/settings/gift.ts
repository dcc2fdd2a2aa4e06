/** After a purchase the player's friends get a gift. Who turns that off must leave it so for a while. */

import { GenericPopup } from '../../../framework/popups/generic.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { flag, int } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { words } from '../../../runtime/words.ts';
import { setSettingsValueByName } from '../../../store/requests/api.ts';
import { settingsChanged, type SettingsRow } from './row.ts';

const DISABLED_UNTIL_SERVER_CONFIRMATION = Infinity;

const giftSettings = gameSettings('GIFT_UPON_PURCHASE', { enabled: flag, remainingCoolDownSec: int });
const stateOf = ({ enabled, remainingCoolDownSec }: { enabled: boolean; remainingCoolDownSec: number }) => ({
  isAvailableInSettings: enabled,
  lockedUntil: clock.now() + remainingCoolDownSec * 1000,
});
const giftAfterPurchase = live({
  async ask(host) {
    const set = await host.ask(giftSettings);
    return set && stateOf(set);
  },
});

/** A failure leaves the row as it is until the next login. */
async function sendNewStatus(host: Host, enabled: boolean): Promise<void> {
  const session = host.get(Session);
  const state = session.get(giftAfterPurchase);
  state.set({ isAvailableInSettings: enabled, lockedUntil: enabled ? 0 : DISABLED_UNTIL_SERVER_CONFIRMATION });
  session.get(settingsChanged).emit();
  const reply = await session.attempt(setSettingsValueByName(session, 'giftUponPurchase', enabled));
  if (reply?.giftUponPurchase) state.set(stateOf(reply.giftUponPurchase));
}

async function confirmDisable(host: Host): Promise<void> {
  const say = (key: string) => words(host, `settings_gift_${key}`);
  const question = { title: say('title'), lines: [say('body')], buttons: [say('keep'), say('disable')], picture: 'ui/gift' } as const;
  if ((await host.show(GenericPopup, question)) === 'SECOND_BUTTON') await sendNewStatus(host, false);
}

export async function giftRow(host: Host): Promise<SettingsRow | undefined> {
  const state = await host.ask(giftAfterPurchase);
  if (!state) return undefined;
  const isOn = state.isAvailableInSettings;
  return {
    id: 'gift',
    layout: 'DefaultCheckbox',
    icon: 'mail',
    title: 'settings_gift',
    note: words(host, 'settings_gift_note'),
    isOn,
    canBeSwitched: clock.now() >= state.lockedUntil,
    change: (me) => (isOn ? confirmDisable(me) : sendNewStatus(me, true)),
  };
}
