import { SceneNode } from '../../engine/nodes/node.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { onResize } from '../../framework/views/nodes.ts';
import { back } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { days } from '../../stand-in/time.ts';
import { dormantPreview } from './preview.ts';
import { loadDormantInfo } from './server.ts';
import { returnAfter } from './stand-in.ts';
import { welcome } from './welcome.ts';

async function opens(host: Host): Promise<void> {
  await loadDormantInfo(host);
  await welcome(host);
}

/** In the hall it may stand far to the right. */
async function showsPreview(host: Host): Promise<void> {
  await loadDormantInfo(host);
  const { flights } = host.get(Screen);
  const node = host.own(new SceneNode(flights.game));
  flights.add(node);
  const stand = () => node.place(flights.width / 2, flights.height / 2, 420, 484);
  stand();
  onResize(host, flights, stand);
  await dormantPreview.show(host, node);
  await host.next(back);
}

export default stories(
  { isAlone: true, happens: (player) => returnAfter(player, days(40)), opens },
  {
    presents: { sees: 'skuAmount' },
    machines: { taps: ['//rewardsStep//collectBtn'], sees: 'machineBtn' },
    lobby: { opens: showsPreview, sees: 'previewBtn', closes: ['back'] },
  },
);
