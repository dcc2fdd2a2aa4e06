import { widgetAskForFocus, widgetShown } from '../../../framework/widgets/tile.ts';
import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { watermarksOf } from './stand-in.ts';

/** Upright it may lie behind the edge of the panel, where no finger reaches it. */
async function focus(host: Host): Promise<void> {
  await widgetShown(host, 'WATERMARKS_BAR');
  host.get(widgetAskForFocus).emit({ widget: 'WATERMARKS_BAR' });
}

export default stories(
  { machine: 585, given: (player) => (watermarksOf(player).points = 87), opens: focus, sees: 'watermarksBar' },
  {
    bar: {},
    raiseBet: { taps: ['barBtn'], sees: 'raiseBetTxt' },
    milestones: { taps: ['maxBtn', 'barBtn'], sees: 'milestoneItem', closes: ['closeBtn'] },
    info: { taps: ['watermarksBar/infoBtn'], sees: 'ruleTxt' },
  },
);
