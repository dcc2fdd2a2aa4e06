import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { int, list, num, type Of, reader } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';

const MegaPods = {
  /** After so many spins the button tells what it is for. */
  showTooltipSpinsCount: int,
  /** The machine's panel opens with the raised bet: minutes between two times, and how often at most. */
  anteBetEnterScreenShowCooldown: num,
  anteBetEnterScreenShowTimes: int,
  /** Whoever reaches one of these without the pass sees what it would have brought. */
  claimWhatsYoursScreenMilestoneIndexes: list(int),
  /** In a player's first sessions nothing is offered. */
  notShowPopupSessions: int,
  /** The end of the season is told so many hours ahead. */
  seasonEndsInXHoursNotification: num,
  /** A pod that waits for its start is called to mind after so many minutes. */
  activatePodAfterXMinutesNotification: num,
  /** A player who has never started a pod is shown how, after so many spins with one. */
  amountOfSpinsToFirstActivation: int,
};
export type MegaPodsSettings = Of<typeof MegaPods>;

const usual: Partial<MegaPodsSettings> = {
  notShowPopupSessions: 2,
  seasonEndsInXHoursNotification: 24,
  activatePodAfterXMinutesNotification: 60,
  amountOfSpinsToFirstActivation: 4,
};

/** What is missing or 0 is as usual. */
export const megaPodsSettings = live({
  async ask(host: Host): Promise<MegaPodsSettings> {
    const told = (await host.ask(gameSettings('MEGA_PODS', { megaPods: MegaPods })))?.megaPods ?? reader(MegaPods)({});
    return { ...told, ...Object.fromEntries(Object.entries(usual).filter(([key]) => !told[key as keyof MegaPodsSettings])) };
  },
});
