import { feature } from '../../framework/feature.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { IDevice } from '../../net/device.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { DynamicClient } from './api.ts';
import { updateFor } from './model.ts';
import { versions } from './server.ts';

const updateNow = async (host: Host) => updateFor(await host.ask(versions), host.get(IDevice).version);

async function tell(host: Host, isForced: boolean): Promise<boolean> {
  const say = (key: string) => words(host, `dynamic_client_${key}`);
  const wants = await host.show(GenericPopup, {
    title: say('title'),
    lines: [say(isForced ? 'forced' : 'offered')],
    buttons: isForced ? [say('update')] : [say('update'), say('later')],
    close: !isForced,
  });
  if (wants === 'FIRST_BUTTON') host.get(IDevice).restart();
  return wants === 'FIRST_BUTTON';
}

/** Nobody plays on with a version that the server no longer understands. */
async function insist(host: Host): Promise<void> {
  while ((await updateNow(host)) === 'forced') {
    await tell(host, true);
    await host.delay(1000);
  }
}

export default feature({
  always: [
    insist,
    answer(DynamicClient, {
      async updateInfo(host) {
        const isThere = (await updateNow(host)) !== 'none';
        return { clientCanBeDynamicallyUpdated: isThere, needToNotifyUserAboutUpdate: isThere };
      },
      showUpdate: (host) => tell(host, false),
      update: (host) => host.get(IDevice).restart(),
    }),
  ],
});
