import type { SceneNode } from '../../../engine/nodes/node.ts';
import { TextNode } from '../../../engine/text/text-node.ts';
import { clock, countdown, timeText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { move, par, play } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { getDecoratedBundlesWithCache, skusInBundle } from '../../../store/bundles/api.ts';
import { showReward, type Sku } from '../../../store/rewards/api.ts';
import type { SuperDash } from './api.ts';
import { CollectFlow, type RewardsView } from './rewards-popup.ts';
import { bundlesFeature } from './server.ts';
import { type SharpDasherState, stageIndexOf } from './super/sharp-dasher.ts';

const [ANIMATION_TIMEOUT_MS, SHARP_DASHER_EXTRA_SKU_DURATION] = [300, 700];

/** A super dash also shows the next one, and how far its booster has come. */
export const superDashFlow = ({ nextDash, boosters }: SuperDash) =>
  class SuperDashCollectFlow extends CollectFlow {
    override async run(): Promise<void> {
      await super.run();
      await this.tryShowLastStep(nextDash);
    }

    override async runShowRewardsStep(): Promise<void> {
      await this.host.delay(ANIMATION_TIMEOUT_MS);
      this.view.head.state = 'super';
      this.view.background.state = 'super';
      await super.runShowRewardsStep();
    }

    async tryShowLastStep(description: string | undefined): Promise<void> {
      if (!description) return;
      const { host, view } = this;
      view.gift.visible = view.rewards.visible = false;
      view.nextText.text = description;
      view.next.visible = true;
      view.next.state = 'show';
      view.goOnText.text = words(host, 'dashes_continue');
      view.goOn.visible = true;
      const skipped = host.next(this.buttonClicked); // whoever taps before the booster has told all has seen enough
      const shown = this.tryShowSharpDasher().then(() => 'SHOWN' as const);
      if ((await Promise.race([shown, skipped])) !== 'SHOWN') return;
      await this.waitButtonClicked(boosters !== undefined && boosters.previous.stageLevel <= boosters.current.stageLevel);
    }

    async tryShowSharpDasher(): Promise<void> {
      if (!boosters) return;
      const { host, view } = this;
      const { previous, current } = boosters;
      this.initSharpDasher(previous, current);
      await host.attempt(addDasherStagesExtraSkus(host, view, previous));
      view.stageSkus.state = 'complete';
      const stage = current.stages[stageIndexOf(current, current.stageLevel)];
      await this.updateSharpDasher(current, stage && (await host.attempt(getDasherExtraSku(host, stage.bundleId))));
      this.initSharpDasherTimer(current.stageExpiration);
    }

    initSharpDasher(previous: SharpDasherState, current: SharpDasherState): void {
      const { view } = this;
      view.sharpDasher.visible = true;
      showProgress(view, stageIndexOf(current, previous.stageLevel));
      current.multipliers.forEach((multiplier, i) => {
        const text = view.sharpDasher.findAs(TextNode, `stageMultiplier${i + 1}`);
        if (text) text.text = times(multiplier);
      });
      view.multiplierText.text = times(previous.stageMultiplier);
      view.multiplier.state = previous.stageMultiplier ? 'shown' : 'hidden';
      view.multiplierStage.state = stageLooks[stageIndexOf(current, previous.stageLevel)] ?? 'third';
      view.timer.visible = false;
    }

    async updateSharpDasher(current: SharpDasherState, extra: Sku | undefined): Promise<void> {
      const { host, view } = this;
      const index = stageIndexOf(current, current.stageLevel);
      showProgress(view, index);
      view.multiplierStage.state = stageLooks[index] ?? 'third';
      view.multiplierText.text = times(current.stageMultiplier);
      const icon = skuNode(view, index);
      if (icon && extra) await showReward(host, { icon }, extra);
      await host.animate(
        par(
          current.stageMultiplier > 0 && play(view.multiplier, index === 1 ? 'begin' : 'update'),
          icon &&
            extra && [
              move(icon, { scale: 1.3 }, SHARP_DASHER_EXTRA_SKU_DURATION / 2),
              move(icon, { scale: 1 }, SHARP_DASHER_EXTRA_SKU_DURATION / 2),
            ],
        ),
      );
    }

    /** When the stage is over, there is nothing more to look at. */
    initSharpDasherTimer(stageEnd: number): void {
      if (stageEnd <= clock.now()) return;
      const { host, view } = this;
      const days = { pluralDaysText: words(host, 'dashes_days'), singularDayText: words(host, 'dashes_day') };
      view.timer.visible = true;
      countdown(host, {
        to: () => stageEnd,
        tick: (left) => (view.timeLeft.text = timeText(left, days)),
        done: () => this.buttonClicked.emit(),
      });
    }
  };

/** The further the booster is, the brighter shines its multiplier. */
const stageLooks = ['first', 'second', 'third'] as const;
const times = (multiplier: number) => (multiplier ? `×${multiplier}` : '');
/** By the stage's place, from 0: the server numbers its levels as it likes. */
const skuNode = ({ sharpDasher }: RewardsView, stageIndex: number): SceneNode | undefined => sharpDasher.find(`stageSku${stageIndex + 1}`);

function showProgress({ sharpDasher }: RewardsView, stageIndex: number): void {
  for (let stage = 1; stage <= 3; stage++) {
    const reached = sharpDasher.find(`stageReached${stage}`);
    if (reached) reached.visible = stage <= stageIndex + 1;
  }
}

/** What the stages bring that are still ahead. */
async function addDasherStagesExtraSkus(host: Host, view: RewardsView, state: SharpDasherState): Promise<void> {
  const ahead = state.stages.filter(({ level, bundleId }) => level > state.stageLevel && bundleId > 0);
  const bundles = await getDecoratedBundlesWithCache(
    host,
    ahead.map(({ bundleId }) => String(bundleId)),
    bundlesFeature,
  );
  await Promise.all(
    ahead.map(async ({ level, bundleId }) => {
      const sku = bundles.find(({ id }) => id === String(bundleId))?.allSkuUnits[0];
      const icon = skuNode(view, stageIndexOf(state, level));
      if (sku && icon) await showReward(host, { icon }, sku);
    }),
  );
}

const getDasherExtraSku = async (host: Host, bundleId: number): Promise<Sku | undefined> =>
  bundleId > 0 ? (await skusInBundle(host, String(bundleId), bundlesFeature))[0] : undefined;
