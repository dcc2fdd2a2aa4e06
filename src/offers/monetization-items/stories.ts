import { Tabs } from '../../lobby/tabs/api.ts';
import type { Host } from '../../runtime/host.ts';
import { reaches } from '../../runtime/observable.ts';
import { every } from '../../runtime/signal.ts';
import { stories } from '../../stand-in/story.ts';
import { followItems } from './items.ts';
import { showBanner } from './views.ts';

async function banner(host: Host): Promise<void> {
  const [first] = await reaches(host, followItems(host).items, ([item]) => item?.offer !== undefined);
  await showBanner(host, { ...first!, bannerDisplayType: 'LEFT' }, 'LOBBY');
}

export default stories(
  {},
  {
    sideBanner: { opens: banner, sees: 'txtAmount', closes: ['btnCloseBanner'] },
    tab: {
      machine: 7,
      opens: (host) => host.on(every(500, 20), () => host.publish(Tabs.forceOpen, { type: 'MONETIZATION' })),
      sees: 'itemTouch',
    },
  },
);
