import { live } from '../../../runtime/live.ts';
import { flag, num, or, reader } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';

const HallOfFameSettings = {
  /** The share of its way at which a regular challenge speaks up. */
  tabTooltipProgressThresholdPercent: or(num, 80),
  sideBannerAnimationSeconds: or(num, 6),
  tabTooltipAdditionalShownTimeSeconds: or(num, 1.5),
  /** A promo challenge speaks up after each such step. */
  promoProgressTooltipThresholdPercent: or(num, 25),
  lobbyIconTooltipShowTimeSeconds: or(num, 4),
  ifNotEligibleShowAboveBetPanelEverySpins: or(num, 25),
  ifNotEligibleShowAboveBetPanelOnStartMachine: or(flag, true),
  smashAheadWidgetTooltipShowSeconds: or(num, 4),
};

const share = (percent: number) => percent / 100;
const ms = (seconds: number) => seconds * 1000;

/** What the operators have set, in shares of 1 and in milliseconds. */
export const hallOfFameSettings = live({
  async ask(host) {
    const set = (await gameSettings('HALL_OF_FAME', HallOfFameSettings).ask(host)) ?? reader(HallOfFameSettings)({});
    return {
      tabTooltipProgressThreshold: share(set.tabTooltipProgressThresholdPercent),
      promoProgressTooltipThreshold: share(set.promoProgressTooltipThresholdPercent),
      sideBannerAnimationTimeMs: ms(set.sideBannerAnimationSeconds),
      tabTooltipAdditionalShownTimeMs: ms(set.tabTooltipAdditionalShownTimeSeconds),
      lobbyIconTooltipShowTimeMs: ms(set.lobbyIconTooltipShowTimeSeconds),
      smashAheadWidgetTooltipShowTimeMs: ms(set.smashAheadWidgetTooltipShowSeconds),
      ifNotEligibleShowAboveBetPanelEverySpins: set.ifNotEligibleShowAboveBetPanelEverySpins,
      ifNotEligibleShowAboveBetPanelOnStartMachine: set.ifNotEligibleShowAboveBetPanelOnStartMachine,
    };
  },
});
