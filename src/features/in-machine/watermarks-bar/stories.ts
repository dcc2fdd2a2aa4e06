import { revealWidget } from '../../../framework/widgets/reveal.ts';
import { Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { watermarks } from './stand-in.ts';

/** Upright it may lie behind the edge of the panel, where no finger reaches it. */
async function focus(host: Host): Promise<void> {
  await revealWidget(host, 'WATERMARKS_BAR');
}

/** The mark doesn't count with the lowest bet. */
async function focusAtLowestBet(host: Host): Promise<void> {
  await host.ask(Machines.changeBet, { bet: 0, higherOrEqual: true }); // first: the bar may be in reach already
  await focus(host);
}

export default stories(
  { machine: 585, given: (player) => (watermarks.mine(player).points = 87), opens: focus, sees: 'watermarksBar', isInRoom: true },
  {
    bar: {},
    raiseBet: { opens: focusAtLowestBet, taps: ['barBtn'], sees: 'raiseBetTxt' },
    milestones: { taps: ['maxBtn', 'barBtn'], sees: 'milestoneItem', closes: ['closeBtn'] },
    info: { taps: ['watermarksBar/infoBtn'], sees: 'ruleTxt' },
  },
);
