import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type Of, reader } from '../../runtime/record.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { getBenefitOfSku, type PageOption, type PaymentPage } from '../../store/pages/api.ts';
import { getAdditionalData } from '../../store/rewards/api.ts';
import { getBatchSettings, getSettingsUnsafe, processBonusUnSafe } from '../../store/time-bonuses/api.ts';
import { DeluxeDraw, DeluxeItem, LottoBonusServer } from './server.ts';
import type { LottoBonusSettings } from './settings.ts';
import { type LottoBonusInitData, type PromotionId, promotionIds } from './values.ts';

const log = logger('LottoBonusDeluxeInteractor', Category.FEATURE);

const readDraw = reader(DeluxeDraw);
export type DeluxeDraw = Of<typeof DeluxeDraw>;

type DeluxeSettings = Awaited<ReturnType<typeof getSettingsUnsafe<'LOTTO_BONUS_DELUXE'>>>;

/** One draw that can be bought, or has been. */
export interface DeluxeOption {
  readonly optionId: number;
  readonly promotionTag: string;
  readonly maxWin: number;
  readonly settings: DeluxeSettings;
}

/** Stands for the draw that the server holds, whichever option it was. */
const HELD_OPTION_ID = 0;
/** Then the server chooses the configuration. */
const OWN_CONFIGURATION_ID = -1;

const soldBy = (option: PageOption) => {
  const sold = getBenefitOfSku(option, SkuId.LOTTO_BONUS_DELUXE);
  return { optionId: option.optionId, configurationId: -1, promotionTag: '', maxWin: 0, ...(sold && getAdditionalData(sold, DeluxeItem)) };
};

/** The draws on one screen, and the one of them that the player looks at. */
export class DeluxeOptions {
  #current: DeluxeOption;

  constructor(
    private readonly host: Host,
    private readonly settings: Pick<
      LottoBonusSettings,
      'isSkipAnimationEnabled' | 'isPromotionFromTimeBonusService' | 'isInnerCircleIndicationActive'
    >,
    private readonly specialBonusBaseValue: number,
    private readonly options: readonly DeluxeOption[],
    selected = options[0]!,
  ) {
    this.#current = selected;
  }

  /** Of those for sale, the last is the best, and is shown first. */
  static async load(host: Host, settings: LottoBonusSettings, page: PaymentPage | undefined): Promise<DeluxeOptions> {
    const { bonusWinValue } = await getSettingsUnsafe(host, 'SPECIAL_BONUS');
    if (!page) {
      const held = await getSettingsUnsafe(host, 'LOTTO_BONUS_DELUXE', OWN_CONFIGURATION_ID);
      return new DeluxeOptions(host, settings, bonusWinValue, [{ optionId: HELD_OPTION_ID, promotionTag: '', maxWin: 0, settings: held }]);
    }
    const sold = page.options.map(soldBy);
    const read = await getBatchSettings(host, 'LOTTO_BONUS_DELUXE', sold);
    const tags = sold.map(({ promotionTag }) => promotionTag).filter(Boolean);
    const { active } = settings.isPromotionFromTimeBonusService ? { active: [] } : await host.ask(LottoBonusServer.promotions, { tags });
    const options = sold.flatMap(({ configurationId, ...option }) => {
      const own = read.get(configurationId);
      if (!own) return [];
      const promotions = settings.isPromotionFromTimeBonusService
        ? own.promotions
        : active.filter(({ tag }) => tag === option.promotionTag);
      return { ...option, settings: { ...own, promotions } };
    });
    if (options.length < sold.length) throw new Error(`The lotto has settings for ${options.length} of its ${sold.length} options.`);
    return new DeluxeOptions(host, settings, bonusWinValue, options, options.at(-1));
  }

  get currentModel(): DeluxeOption {
    return this.#current;
  }
  get currentOptionId(): number {
    return this.#current.optionId;
  }
  select(optionId: number): void {
    this.#current = this.options.find((option) => option.optionId === optionId) ?? this.#current;
  }

  canShowIntroSkipAnimation(): boolean {
    const { allBalls, goldenBall } = promotionIds;
    const canSkip =
      this.settings.isSkipAnimationEnabled &&
      this.getAllOptionsPromotionMultiplier(allBalls) + this.getAllOptionsPromotionMultiplier(goldenBall) <= 0;
    if (this.settings.isSkipAnimationEnabled) log.info(`CanShowSkipAnimation returns ${canSkip}`);
    return canSkip;
  }

  isPromotionAvailableForAllOptions(promotionId: PromotionId): boolean {
    if (!this.settings.isPromotionFromTimeBonusService && this.options.some(({ promotionTag }) => !promotionTag)) {
      log.warn('One option has not a promotion tag.');
      return false;
    }
    return this.options.every(({ settings }) => settings.promotions.some(({ id }) => id === promotionId));
  }

  /** 0 where it doesn't run for every option. */
  getAllOptionsPromotionMultiplier(promotionId: PromotionId): number {
    return this.isPromotionAvailableForAllOptions(promotionId) ? this.#factorOf(promotionId) : 0;
  }

  get isExtraBallPromotionEnabledForCurrentOption(): boolean {
    return this.#factorOf(promotionIds.extraBall) > 0;
  }

  getInitLottoBonusData(): LottoBonusInitData {
    return {
      ...this.#current.settings,
      promotionAllMultiplier: this.#factorOf(promotionIds.allBalls),
      promotionGoldenMultiplier: this.#factorOf(promotionIds.goldenBall),
      isOfferBoxAvailable: this.options.length > 1,
      isInnerCircleIndicationActive: this.settings.isInnerCircleIndicationActive,
      specialBonusBaseValue: this.specialBonusBaseValue,
    };
  }

  /** Lets the server draw. Asked again, it tells the same. */
  async spinBonus(): Promise<DeluxeDraw> {
    return readDraw(await this.host.wait(processBonusUnSafe(this.host, 'LOTTO_BONUS_DELUXE')));
  }

  #factorOf(promotionId: PromotionId): number {
    return this.#current.settings.promotions.find(({ id }) => id === promotionId)?.multiplier ?? 0;
  }
}
