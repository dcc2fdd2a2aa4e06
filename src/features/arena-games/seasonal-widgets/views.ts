import { sound } from '../../../framework/motion/motion.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { button, holder, label, progress, type SceneView, sceneView, states, type View } from '../../../framework/views/view.ts';
import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { at, countdown, roughTime } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { move, par, play } from '../../../runtime/steps.ts';
import { latest } from '../../../runtime/turns.ts';
import { plural, short, words } from '../../../runtime/words.ts';
import { getRewardAmount, type Sku, SkuId } from '../../../store/rewards/api.ts';
import type { TileGame } from '../kit/api.ts';
import type { SeasonalWidgetView } from './controller.ts';

const parts = {
  open: button('widgetBtn'),
  bar: progress('progressBar'),
  tokens: label('organicTokensTxt'),
  token: states('organicToken', 'rests', 'arrives'),
  total: label('totalTokensTxt'),
  totalHolder: holder('totalTokens'),
  widget: states('widgetStates', 'empty', 'filling', 'full'),
  mission: states('missionStates', 'hidden', 'shown'),
  rewards: states('rewardStates', 'coins', 'gems', 'coinsWithGems'),
  coins: label('coinsTxt'),
  gems: label('gemsTxt'),
  timeLeft: label('timerTxt'),
};
type Parts = View<typeof parts>;

export interface SeasonalLook {
  readonly scene: SceneView<typeof parts>;
  /** Its timer counts whole days in words. */
  readonly countsDays?: boolean;
  /** Explains the extra prize when it is first seen. */
  readonly explainsMission?: boolean;
}
export const looks = {
  TUMBLEFOLD: {
    scene: sceneView('Seasonal/Widget/sceneTumblefoldWidget@.object', parts),
    countsDays: true,
    explainsMission: true,
  },
  DIGGING_DOG: { scene: sceneView('Seasonal/Widget/sceneDiggingDogWidget@.object', parts) },
  TOWERS: { scene: sceneView('SeasonalWidget/Towers/sceneTowersWidget@.object', parts) },
} as const satisfies Record<string, SeasonalLook>;

/** Once in a session, and not in each machine. */
const missionsExplained = perSession(() => new Set<SeasonalLook>());

const [progressMs, tooltipMs, dayMs] = [350, 3500, 86_400_000];

/** The first coins and the first gems. Where there is neither, all stays as it is. */
export function applyRewards(view: Pick<Parts, 'rewards' | 'coins' | 'gems'>, rewards: readonly Sku[]): void {
  const has = (skuId: string) => rewards.some((sku) => sku.skuId === skuId);
  const [coins, gems] = [has(SkuId.COINS), has(SkuId.GEMS)];
  if (coins) view.coins.text = short(getRewardAmount(rewards, SkuId.COINS), 1);
  if (gems) view.gems.text = String(getRewardAmount(rewards, SkuId.GEMS));
  if (coins || gems) view.rewards.state = coins && gems ? 'coinsWithGems' : coins ? 'coins' : 'gems';
}

export function seasonalView(
  host: Host,
  view: Parts,
  { endsAt, type }: Pick<TileGame, 'endsAt' | 'type'>,
  look: SeasonalLook,
): SeasonalWidgetView {
  const timeText = (left: number) =>
    look.countsDays && left >= dayMs ? plural(host, 'plural_day_{0}', Math.floor(left / dayMs)) : roughTime(left, true);
  /** Counts down to a moment, and then to the end of the season again. */
  const countTo = latest(host, async (me, to: number) => {
    countdown(me, { to: () => to, tick: (left) => (view.timeLeft.text = timeText(left)) });
    await me.next(at(to));
    if (to !== endsAt) hide();
  });
  const timer = (to: number) => host.start(() => countTo(to));
  const tip = (me: Host, key: string) => showTip(me, view.open, words(me, key), tooltipMs).then(() => {});
  const explained = host.get(missionsExplained);
  let isMissionShown = false;
  timer(endsAt);

  const setOrganicTokens = (amount: number, limit: number) => void (view.tokens.text = `${amount}/${limit}`);
  return {
    setProgress: (percentage) => void (view.bar.value = percentage / 100),
    updateProgress: (me, percentage) => me.animate(move(view.bar, { value: percentage / 100 }, progressMs)),
    setOrganicTokens,
    async setOrganicTokensWithAnimation(me, amount, limit) {
      await me.animate(par(sound('Seasonal/Widget/token'), play(view.token, 'arrives')));
      setOrganicTokens(amount, limit);
    },
    setTotalTokensAmount(organic, extra) {
      view.total.text = String(organic + extra);
      view.totalHolder.visible = organic + extra > 0;
    },
    setWidgetState: (amount, limit) => void (view.widget.state = amount >= limit ? 'full' : amount > 0 ? 'filling' : 'empty'),
    showFirstTokenTooltip: (me) => tip(me, 'seasonal_firstToken'),
    showLimitTokensTooltip: (me) => tip(me, 'seasonal_limit'),
    showMission(rewards, until) {
      applyRewards(view, rewards);
      view.mission.state = 'shown';
      isMissionShown = true;
      timer(until);
      if (!look.explainsMission || explained.has(look)) return;
      explained.add(look);
      addToShowingQueue(host, type, { content: words(host, 'seasonal_mission'), type: 'seasonal mission', focusWidget: false });
    },
    hideMission: () => hide(),
  };
  function hide(): void {
    if (!isMissionShown) return;
    isMissionShown = false;
    view.mission.state = 'hidden';
    timer(endsAt);
  }
}
