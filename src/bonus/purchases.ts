import { answer } from '../runtime/bus.ts';
import { buy } from '../store/api.ts';
import { getPaymentPageByType, type PageOption } from '../store/pages/api.ts';
import { type BonusGamePurchase, RunningGame } from './events.ts';

const getAdditionalOption = ({ page, optionId }: BonusGamePurchase): PageOption | undefined =>
  optionId === 0 ? page.firstOption : page.options.find((option) => option.optionId === optionId);

/** What games sell while they run. A game that was bought begins when this one has closed. */
export const sellWithinGames = answer(RunningGame, {
  async purchase(host, wanted) {
    const option = getAdditionalOption(wanted);
    if (!option) throw new Error(`The page ${wanted.page.pageType} has no option ${wanted.optionId}.`);
    return buy(host, option, { source: wanted.source });
  },
  extraBenefitsPage: (host, { pageType }) => getPaymentPageByType(host, pageType),
});
