import { sidePanelState } from '../../../machine/side-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { stories } from '../../../stand-in/story.ts';
import { memberWith } from '../clans/story-clan.stand-in.ts';

const open = (activePanelId: 'clan' | 'features') => (host: Host) => {
  host.get(sidePanelState).value = { activePanelId };
};

export default stories(
  { machine: 585, isAlone: true },
  {
    member: {
      given(player) {
        memberWith(3300)(player);
        switchFor(player, { clansTabOnboarding: false });
      },
      opens: open('clan'),
      sees: 'entryBtn',
    },
    guest: { machine: 424, opens: open('clan'), sees: 'callToActionBtn' },
    'guest with more room': { opens: open('clan'), sees: 'callToActionBtn' },
    introduction: { given: memberWith(3300), opens: open('clan'), sees: 'bubbleTxt', closes: ['back'] },
    widget: { given: memberWith(3300), opens: open('features') },
  },
);
