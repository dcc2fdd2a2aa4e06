import { freeScreen } from '../../framework/screen/free-screen.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { Tabs } from '../../lobby/tabs/api.ts';
import type { Host } from '../../runtime/host.ts';
import { reaches } from '../../runtime/observable.ts';
import { switchFor } from '../../stand-in/flags.ts';
import { stories } from '../../stand-in/story.ts';
import { followItems } from './items.ts';
import { showBanner } from './views.ts';

const banner = (bannerDisplayType: 'LEFT' | 'RIGHT', place: 'LOBBY' | 'GAME') => async (host: Host) => {
  const [first] = await reaches(host, followItems(host).items, ([item]) => item?.offer !== undefined);
  await freeScreen(host, { debounceMs: 2000 }); // it makes way for whatever else opens
  await showBanner(host, { ...first!, bannerDisplayType, bannerDisplayTimeSec: 600 }, place);
};

async function dealsTab(host: Host): Promise<void> {
  while (!host.get(Screen).main.view.find('monetizationItems')) {
    host.publish(Tabs.forceOpen, { type: 'MONETIZATION', staysOpen: true });
    await host.delay(1000);
  }
}

export default stories(
  {},
  {
    sideBanner: { isAlone: true, opens: banner('LEFT', 'LOBBY'), sees: 'btnCloseBanner', closes: ['btnCloseBanner'] },
    'side banner in a machine': { machine: 7, opens: banner('RIGHT', 'GAME'), sees: 'btnCloseBanner', closes: ['btnCloseBanner'] },
    tab: {
      machine: 7,
      given: (player) => switchFor(player, { gb20MachinePanelMain: false }), // it has a tab for deals of its own
      opens: dealsTab,
      sees: '//itemBenefits//*[@text]',
    },
  },
);
