import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { type Field, type Form, int, lenient, list, num, type Of, reader } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';

/** What is missing, 0 or of another shape is as usual, whatever the others are. */
const usually = <F extends Form>(form: F, usual: Of<F>): Field<Of<F>> => {
  const read = lenient(form);
  return (raw, at) => read(raw, at) || usual;
};

const MegaPods = {
  /** After so many spins the button tells what it is for. */
  showTooltipSpinsCount: usually(int, 0),
  /** The machine's panel opens with the raised bet: minutes between two times, and how often at most. */
  anteBetEnterScreenShowCooldown: usually(num, 0),
  anteBetEnterScreenShowTimes: usually(int, 0),
  /** Whoever reaches one of these without the pass sees what it would have brought. */
  claimWhatsYoursScreenMilestoneIndexes: usually(list(int), []),
  /** In a player's first sessions nothing is offered. */
  notShowPopupSessions: usually(int, 2),
  /** The end of the season is told so many hours ahead. */
  seasonEndsInXHoursNotification: usually(num, 24),
  /** A pod that waits for its start is called to mind after so many minutes. */
  activatePodAfterXMinutesNotification: usually(num, 60),
  /** A player who has never started a pod is shown how, after so many spins with one. */
  amountOfSpinsToFirstActivation: usually(int, 4),
};
type MegaPodsSettings = Of<typeof MegaPods>;

export const megaPodsSettings = live({
  async ask(host: Host): Promise<MegaPodsSettings> {
    return (await host.ask(gameSettings('MEGA_PODS', { megaPods: MegaPods })))?.megaPods ?? reader(MegaPods)({});
  },
});
