import { feature } from '../../../framework/feature.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { lobbyGate } from '../../../framework/start-up.ts';
import { Lobby, menuItem } from '../../../lobby/api.ts';
import { IDevice } from '../../../net/device.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { runsOn } from '../../../runtime/server/version.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { PopupTests } from '../../diagnostics/developer-panel/api.ts';
import { DynamicClient } from './api.ts';
import { newestOf, updateFor } from './model.ts';
import { versions } from './server.ts';

async function updateNow(host: Host) {
  const { version, updates } = host.get(IDevice);
  return updates?.forceUpdateRequired ? 'forced' : updateFor(await host.ask(versions), version, updates?.missedVersion);
}

/** Only the store has an app on which the newest version runs. */
async function needsStore(host: Host): Promise<boolean> {
  const { updates } = host.get(IDevice);
  if (!updates || updates.forceUpdateRequired) return updates !== undefined;
  const newest = newestOf(await host.ask(versions));
  return newest !== undefined && !runsOn(newest, updates.appVersion);
}

async function update(host: Host): Promise<void> {
  const { updates, restart } = host.get(IDevice);
  if (!updates) restart();
  else if (await needsStore(host)) updates.openStore();
  else updates.install(newestOf(await host.ask(versions))?.version);
}

/** The player has what they came for; now the line is free for the next version. */
async function loadNext(host: Host): Promise<void> {
  await host.next(Lobby.opened);
  host.get(IDevice).updates?.loadClientBundle();
}

type Why = 'offered' | 'required' | 'forced';

/** An update that is forced can't be put off. */
function showUpdatePopup(host: Host, why: Why, line: Why | 'store' = why, featureName?: string) {
  const isForced = why === 'forced';
  const say = (key: string) => words(host, `dynamic_client_${key}`);
  return host.show(GenericPopup, {
    title: featureName ?? say('title'),
    lines: [say(line)],
    buttons: isForced ? [say('update')] : [say('update'), say('later')],
    close: !isForced,
  });
}

interface Telling {
  readonly isAppKilled?: boolean;
  /** What the player can't have without the update. */
  readonly featureName?: string;
}
async function tell(host: Host, why: Why, { isAppKilled = false, featureName }: Telling = {}): Promise<boolean> {
  const wants = await showUpdatePopup(host, why, isAppKilled || (await needsStore(host)) ? 'store' : why, featureName);
  if (wants === 'FIRST_BUTTON') await (isAppKilled ? host.get(IDevice).updates?.openStore() : update(host));
  return wants === 'FIRST_BUTTON';
}

/** Nobody plays on with a version that the server no longer understands. */
async function insist(host: Host): Promise<void> {
  if ((await updateNow(host)) !== 'forced') return;
  for (;;) await showForceUpdate(host);
}

async function showForceUpdate(host: Host, { reason }: { reason?: 'KILL_SWITCH' } = {}): Promise<void> {
  host.get(lobbyGate).isOpen = false;
  await host.run((me) => tell(me.at(me.get(Screen).errors), 'forced', { isAppKilled: reason === 'KILL_SWITCH' }));
}

/** At the next start it decides whether the player must wait for a new version. */
function noteLevel(host: Host): void {
  let noted = 0;
  host.on(host.get(wallet).changed, ({ level }) => {
    if (level !== noted) globalThis.window?.setUserLevel?.((noted = level));
  });
}

async function offerInMenu(host: Host): Promise<void> {
  if ((await updateNow(host)) === 'none') return;
  menuItem(host, { id: 'updateApp', icon: 'repeat', caption: 'dynamic_client_update', isCalling: true, open: (me) => tell(me, 'offered') });
}

export default feature({
  always: [
    offerInMenu,
    noteLevel,
    insist,
    loadNext,
    answer(DynamicClient, {
      async updateInfo(host) {
        const isThere = (await updateNow(host)) !== 'none';
        return { clientCanBeDynamicallyUpdated: isThere && !(await needsStore(host)), needToNotifyUserAboutUpdate: isThere };
      },
      showUpdate: (host) => tell(host, 'offered'),
      showUpdateRequired: (host, feature) => tell(host, 'required', feature || {}),
      showForceUpdate,
      update,
    }),
    answer(PopupTests, {
      async testGlimmerbayUpdateAvailablePopup(host) {
        await showUpdatePopup(host, 'forced');
        await showUpdatePopup(host, 'offered');
      },
    }),
  ],
});
