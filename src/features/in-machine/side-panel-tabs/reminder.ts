import { Machines } from '../../../machine/api.ts';
import { isTabActive, notify, removeNotification, sidePanelState } from '../../../machine/side-panel/api.ts';
import { personalOffers } from '../../../offers/personal-offers/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { int } from '../../../runtime/record.ts';
import { neededSettings } from '../../../runtime/server/game-settings.ts';

const reminder = { id: 'deals', trigger: 'open' };

/** After so many spins without a look at the deals, their tab is marked, until the player opens it. */
export async function dealsReminder(host: Host): Promise<void> {
  const settings = await host.ask(neededSettings('MSP_SETTINGS', { mspSettings: { spinToForceOffersTabNotification: int } }));
  const wanted = settings?.mspSettings.spinToForceOffersTabNotification;
  if (!wanted) return;
  let spins = 0;
  host.on(Machines.spinEnded, () => {
    if (isTabActive(host, 'offers') || host.get(personalOffers).allActiveOffers.length === 0 || ++spins !== wanted) return;
    notify(host, { panel: 'offers', inappId: reminder.id, trigger: reminder.trigger, subType: 'main' });
  });
  host.get(sidePanelState).watch(host, () => {
    if (!isTabActive(host, 'offers')) return;
    spins = 0;
    removeNotification(host, reminder.id, reminder.trigger);
  });
}
