import { int, list, must, num, text } from '../../runtime/record.ts';
import { get, server } from '../../runtime/server.ts';
import { LottoBall, LottoBoosts } from '../../store/time-bonuses/api.ts';

/** What has been drawn. The boosts are those of that moment. */
const Draw = { ...LottoBoosts, bonusId: must(text), specialBonusBaseValue: num, coins: num };
export const FreeDraw = { ...Draw, ball: must(LottoBall) };
export const DeluxeDraw = { ...Draw, winBalls: list(LottoBall), strongBalls: list(LottoBall) };

export const LottoBonusServer = server('stage_data:time_bonuses_service_path', {
  /** The promotions that run for the options with these tags. */
  promotions: get('lotto-bonus/promotions', { tags: list(text) }, { active: list({ tag: text, id: must(text), multiplier: num }) }),
});

/** The one benefit of each option that sells a deluxe draw. */
export const DeluxeItem = { configurationId: int, promotionTag: text, maxWin: num };
