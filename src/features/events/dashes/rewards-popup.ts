import { boxStates } from '../../../framework/look/box.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { timerParts } from '../../../framework/views/kit-views.ts';
import { button, counted, holder, label, states, touch, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Random } from '../../../runtime/random.ts';
import { Signal } from '../../../runtime/signal.ts';
import { play } from '../../../runtime/steps.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { collectRewards, showLaterUnlessTaken, showRewards, type Sku } from '../../../store/rewards/api.ts';

const parts = {
  ...timerParts,
  background: states('background', 'regular', 'super'),
  head: states('head', 'regular', 'super'),
  title: label('titleTxt'),
  gift: holder('gift'),
  box: states('box', ...boxStates),
  rewards: holder('rewardsHolder'),
  next: states('nextDash', 'show'),
  nextText: label('nextDashTxt'),
  sharpDasher: holder('sharpDasher'),
  multiplier: states('multiplier', 'hidden', 'shown', 'begin', 'update'),
  multiplierText: label('multiplierTxt'),
  multiplierStage: states('multiplierStage', 'first', 'second', 'third'),
  stageSkus: states('stageSkus', 'loading', 'complete'),
  goOn: counted(button('continueBtn')),
  goOnText: label('continueTxt'),
  filler: states('fillerAnimation', 'FillerEmpty', 'fillerAction', 'fillerDasherAction'),
};
export type RewardsView = View<typeof parts>;

const cheers = ['dashes_cheer1', 'dashes_cheer2', 'dashes_cheer3', 'dashes_cheer4'] as const;

/** What happens on the popup of a collected dash. Each kind of dash plays the steps in its own order. */
export class CollectFlow {
  /** The player has pressed the button, or it has pressed itself. */
  readonly buttonClicked = new Signal();
  /** It is paid already. */
  #taken = () => {};
  /** A second call begins anew: only the last one presses the button. */
  readonly enableAutoClose: (withSharpDasher?: boolean) => Promise<void>;

  constructor(
    protected readonly host: Host,
    protected readonly view: RewardsView,
    protected readonly dash: CollectedDash,
  ) {
    view.goOn.visible = false;
    host.on(view.goOn.tapped, () => this.buttonClicked.emit());
    this.enableAutoClose = latest(host, async (me, withSharpDasher = false) => {
      const filled = new Signal();
      view.filler.state = 'FillerEmpty';
      me.start(async (one) => {
        await one.animate(play(view.filler, withSharpDasher ? 'fillerDasherAction' : 'fillerAction'));
        await one.delay(3);
        filled.emit();
      });
      const [what] = await me.choice({ filled, touch });
      if (what === 'filled') this.buttonClicked.emit();
      else view.filler.state = 'FillerEmpty'; // who touches the screen wants to look
    });
  }

  async run(): Promise<void> {
    this.#taken = showLaterUnlessTaken(this.host, this.dash.skus);
    await this.runShowRewardsStep();
    await this.waitButtonClicked();
    await this.fly();
  }

  async runShowRewardsStep(): Promise<void> {
    await showRewards(this.host, this.view.rewards, this.dash.skus);
    await this.host.animate(play(this.view.box, 'opens'));
  }

  async waitButtonClicked(withSharpDasher = false): Promise<void> {
    this.view.goOn.visible = true;
    this.host.start(() => this.enableAutoClose(withSharpDasher));
    await this.host.next(this.buttonClicked);
    this.view.goOn.visible = false;
  }

  protected async fly(): Promise<void> {
    const { skus, release } = this.dash;
    this.#taken();
    await collectRewards(this.host, this.view.gift, async () => {
      release();
      return skus;
    });
  }
}

interface CollectedDash {
  readonly skus: readonly Sku[];
  /** Lets go of the balance, which waits until the rewards fly. */
  readonly release: () => void;
}
interface Showing {
  readonly dash: CollectedDash;
  readonly Flow: new (host: Host, view: RewardsView, dash: CollectedDash) => CollectFlow;
}

/** Only its button closes it. */
export const RewardsPopup = popup(
  'Dashes/RewardsPopup/sceneRewards@.object',
  parts,
  async (view, { dash, Flow }: Showing, host) => {
    view.title.text = words(host, new Random().pick(cheers));
    await new Flow(host, view, dash).run();
    return 'DONE' as const;
  },
  { assets: 'Dashes', back: false },
);
