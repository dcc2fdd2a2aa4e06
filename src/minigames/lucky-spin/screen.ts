/** A machine of its own: spins for whoever has bought something, and a second one for those who want it. */

import type { TextNode } from '../../engine/text/text-node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { flyCoins, coinsArrive, showPurse } from '../../framework/motion/coins.ts';
import { count } from '../../framework/motion/motion.ts';
import { popup } from '../../framework/popups/popup.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { routeErrorPopup } from '../../framework/toolkit/popups.ts';
import { bindLootBoxRegulation, bindRegulationDisclaimer } from '../../framework/toolkit/regulation.ts';
import { showTroubleshootInfoButton } from '../../framework/toolkit/troubleshoot.ts';
import { Pictures } from '../../framework/views/pictures.ts';
import { back, button, counted, holder, label, type Part, states, type View } from '../../framework/views/view.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { sum } from '../../runtime/numbers.ts';
import { segments } from '../../runtime/server/flags.ts';
import { Signal } from '../../runtime/signal.ts';
import { play } from '../../runtime/steps.ts';
import { wallet } from '../../runtime/wallet.ts';
import { commas, price, words } from '../../runtime/words.ts';
import { buy, PaymentPopups, Payments } from '../../store/api.ts';
import { secondCurrencies } from '../../store/balance/api.ts';
import { canBePurchasedWithAlternativeCurrency, type PaymentPage } from '../../store/pages/api.ts';
import { loadPrices, priceOf } from '../../store/payments/api.ts';
import { postProcess, showRewards, SkuId } from '../../store/rewards/api.ts';
import { doubleMiniGameAssets, dynamicImages, type ShowImage } from './assets.ts';
import {
  additionalRewards,
  formatValue,
  getAssetTag,
  is3JP,
  multipliersOrder,
  purchaseText,
  reelsConfigurationDefault,
  type SceneTag,
} from './model.ts';
import { reelParts, Reels } from './reels.ts';
import { DoubleMgapServer, type PlayAvailable, type SpinResult } from './server.ts';
import { getMultipliers, luckySpins } from './service.ts';

const log = logger('LuckySpinController', Category.FEATURE);

const spinIndication = (name: 'first' | 'second') => states(`${name}SpinIndication`, 'waits', 'multiplier');
const named = {
  ...reelParts,
  background: holder('backgroundImage'),
  machine: holder('machineImage'),
  spinImage: holder('spinButtonImage'),
  panelImage: holder('spinResultPanelImage'),
  buyImage: holder('buyImage'),
  resultImage: holder('rewardBackgroundImage'),
  resultHeader: holder('rewardHeaderImage'),
  title: label('titleTxt'),
  lantern: states('lantern', 'idle', 'spin', 'win'),
  playLine: states('playLine', 'default', 'win'),
  buyPanel: states('b1', 'show', 'hide'),
  buyLook: states('buyLook', 'BUY', 'ARE_YOU_SURE'),
  buy: counted(button('buyBtn')),
  buyText: label('buyTxt'),
  bucks: counted(button('bucksBtn')),
  bucksText: label('bucksTxt'),
  nextTime: counted(button('nextTimeBtn')),
  close: counted(button('closeBtn')),
  spinPanel: states('b12', 'on', 'off'),
  spin: counted(button('spinBtn')),
  hand: button('handBtn'),
  handLook: states('handStates', 'impulse', 'off'),
  swipe: holder('swipeArea'),
  first: spinIndication('first'),
  firstText: label('firstMultiplierTxt'),
  second: spinIndication('second'),
  secondText: label('secondMultiplierTxt'),
  payTable: holder('payTable'),
  result: states('spinResult', 'hidden', 'shown'),
  total: label('totalWinTxt'),
  extras: holder('additionalRewards'),
  collect: counted(button('collectBtn')),
  disclaimer: holder('disclaimerHolderTwoLine'),
  lootBox: holder('lbrHolder'),
  troubleshoot: holder('troubleshootHolder'),
  purse: label('purseTxt'),
  purseCoin: holder('purseCoin'),
};
const parts: typeof named & Record<`pay${number}`, Part<TextNode>> = {
  ...named,
  ...Object.fromEntries(multipliersOrder.map((_, i) => [`pay${i}`, label(`payTxt${i}`)])),
};
type SpinView = View<typeof parts>;

export interface LuckySpin {
  readonly sceneTag: SceneTag;
  readonly gameType: string;
  /** It is for sale. Otherwise the player holds it. */
  readonly page?: PaymentPage;
  /** What the server has said of the sale, for the support. */
  readonly troubleshootInfo?: readonly string[];
}

/** Milliseconds that a bought game may take until the server hands it out. Later it opens by itself. */
const deliveryMs = 15_000;

const bucksIcon = `Rewards/${SkuId.GLIM_BUCKS}`;

/** Answers whether a game waits to be played. The second time that the player turns away, they mean it. */
async function sell(host: Host, view: SpinView, page: PaymentPage): Promise<'BUY' | 'ARE_YOU_SURE' | undefined> {
  const { firstOption: option, pageType } = page;
  host.publish(PaymentPopups.opened, pageType);
  host.own(() => host.publish(PaymentPopups.closed, pageType));
  const recovered = new Signal();
  let isRecovered = false;
  view.buy.enabled = view.bucks.enabled = false;
  view.buyPanel.state = 'show';
  view.spinPanel.state = 'off';
  view.title.text = words(host, 'luckySpin_offer');
  view.bucks.visible = canBePurchasedWithAlternativeCurrency(option, 'GLIM_BUCKS');
  host.start(async (me) => {
    await Promise.all([loadPrices(me, [option]), view.bucks.visible && me.get(Pictures).get(bucksIcon, host)]);
    view.buyText.text = purchaseText('', priceOf(me, option), words(me, 'luckySpin_spinFor'));
    view.bucksText.text = purchaseText(view.bucksText.text, `<picture=${bucksIcon}> ${price(option.optionalPrices.GLIM_BUCKS ?? 0)}`);
    view.buy.enabled = view.bucks.enabled = !isRecovered;
  });

  // A spin that was paid before is delivered just now: nobody pays for it again.
  let paying: Host | undefined;
  host.on(Payments.purchaseRecovered, ({ extra }) => {
    if (extra.pageType !== pageType) return;
    log.info('Lucky Spin recovered');
    log.info('Disabling ability to buy Lucky Spin');
    isRecovered = true;
    view.buy.enabled = view.bucks.enabled = false;
    paying?.end();
    recovered.emit();
  });

  let buttonState: 'BUY' | 'ARE_YOU_SURE' = 'BUY';
  for (;;) {
    view.buyLook.state = buttonState;
    const [what] = await host.choice({
      money: view.buy.tapped,
      bucks: view.bucks.tapped,
      close: view.close.tapped,
      nextTime: view.nextTime.tapped,
      recovered,
      back,
    });
    if (what === 'recovered') return buttonState;
    if (what === 'money' || what === 'bucks') {
      const payWith = what === 'bucks' ? ({ payWith: 'GLIM_BUCKS' } as const) : {};
      const bought = await host.run((me) => {
        paying = me;
        return buy(me, option, { source: 'LUCKY_SPIN', popups: 'NO_SUCCESS_POPUP', ...payWith });
      });
      if (!bought) {
        log.info('Payment cancelled by recovery');
        return buttonState;
      }
      if (bought.outcome === 'delivered') {
        log.info('Payment completed');
        return buttonState;
      }
      if (bought.outcome === 'pending') return undefined; // nobody pays twice; the game opens when it comes
      continue;
    }
    if (what === 'nextTime' || buttonState === 'ARE_YOU_SURE') return undefined;
    buttonState = 'ARE_YOU_SURE';
  }
}

/** Waits for the game that was bought. */
async function delivered(host: Host): Promise<PlayAvailable | undefined> {
  const service = host.get(luckySpins);
  const late = host.delay(deliveryMs).then(() => undefined);
  const arrives = async () => {
    for (;;) {
      const game = service.takePlay();
      if (game) return game;
      await host.next(service.arrived);
    }
  };
  return Promise.race([arrives(), late]);
}

/** The multiplier that a spin has brought shows where the player sees which of the spins it was. */
const selectSpinMultiplier = (host: Host, view: SpinView, spin: number, multiplier: number): Promise<void> => {
  const text = `+${Math.round(100 * multiplier)}%`;
  if (spin === 1) view.firstText.text = text;
  else view.secondText.text = text;
  return host.animate(play(spin === 1 ? view.first : view.second, 'multiplier'));
};

/** What three of each icon win. */
async function showPayTable(host: Host, view: SpinView): Promise<number[]> {
  const multipliers = await getMultipliers(host);
  multipliersOrder.forEach((icon, i) => {
    const entry = multipliers.find((one) => one.icon === icon);
    view[`pay${i}`]!.text = entry ? formatValue(entry.winAmount) : '';
  });
  return multipliers.map(({ winAmount }) => winAmount);
}

class Play {
  #wins: number[] = [];
  #winAmountValues: readonly number[] = [];
  readonly #extras: SpinResult[] = [];

  constructor(
    private readonly host: Host,
    private readonly view: SpinView,
    private readonly reels: Reels,
    private readonly game: PlayAvailable,
  ) {}

  /** Until all spins are played. False when the game couldn't be read. */
  async run(): Promise<boolean> {
    const { host, view } = this;
    const service = host.get(luckySpins);
    this.#winAmountValues = await showPayTable(host, view);
    const release = host.own(host.get(wallet).hold());
    while (await covered(host, (me) => service.getState(me))) {
      this.#wins = [...service.previousSpinWinAmounts];
      if (this.#wins.length >= service.maxAvailableSpins) break;
      view.second.visible = service.maxAvailableSpins > 1;
      this.#updateDoubleSpinPanel();
      await this.#spin();
      if (this.#wins.length >= service.maxAvailableSpins) break;
    }
    if (this.#wins.length === 0) return false;
    await this.#collect(release);
    return true;
  }

  /** Of spins that were played before the page was closed, only the win is known. */
  #updateDoubleSpinPanel(): void {
    const { view } = this;
    if (this.#wins.length === 0 || view.firstText.text) return;
    view.firstText.text = formatValue(this.#wins[0]!);
    view.first.state = 'multiplier';
  }

  /** The spin button, the hand that shows the way, or a swipe over the reels. */
  async #spin(): Promise<void> {
    const { host, view, reels } = this;
    view.playLine.state = 'default';
    view.lantern.state = 'idle';
    view.handLook.state = 'impulse';
    view.spinPanel.state = 'on';
    view.spin.enabled = true;
    await host.choice({ spin: view.spin.tapped, hand: view.hand.tapped, swipe: view.swipe.swiped });
    view.spin.enabled = false;
    view.handLook.state = 'off';
    view.lantern.state = 'spin';
    reels.start();
    let result: SpinResult;
    try {
      result = await host.ask(DoubleMgapServer.spin, { miniGameId: this.game.miniGameId });
    } catch (error) {
      if (host.ended) throw error;
      await reels.stopReels();
      await routeErrorPopup(host, error);
      return; // what the server knows of the spin says whether it counts
    }
    reels.setReel(result.reels);
    await reels.stopReels();
    view.playLine.state = 'win';
    view.lantern.state = 'win';
    if (hasFlag(host, segments.MGAP_JACKPOT) && is3JP(this.#winAmountValues, result.spinWinAmount)) reels.animateWin3JP();
    this.#wins.push(result.finalWinAmount);
    this.#extras.push(result);
    await selectSpinMultiplier(host, view, this.#wins.length, result.winMultiplier);
  }

  async #collect(release: () => void): Promise<void> {
    const { host, view } = this;
    const total = sum(this.#wins);
    view.spinPanel.state = 'off';
    view.result.state = 'shown';
    const extras = this.#extras.flatMap(additionalRewards);
    view.extras.visible = extras.length > 0;
    if (extras.length > 0) host.start((me) => showRewards(me, view.extras, extras));
    view.collect.enabled = true;
    const counting = host.child();
    counting.start((me) => me.animate(count(view.total, 0, total, 1200)));
    await host.choice({ collect: view.collect.tapped, back });
    counting.end();
    view.total.text = commas(total);
    host.get(Session).start((session) => postProcess(session, extras));
    if (this.game.gameType === 'GEMS_MGAP') return void (await host.get(secondCurrencies).refreshBalance('WITH_ANIMATION'));
    await Promise.all([flyCoins(host, view.total), host.get(wallet).confirm(), host.animate(coinsArrive, () => void release())]);
  }
}

function setDynamicImages(view: SpinView, showImage: ShowImage): void {
  const nodes = {
    BACKGROUND_IMAGE: view.background,
    MACHINE_IMAGE: view.machine,
    SPIN_BUTTON_IMAGE: view.spinImage,
    SPIN_RESULT_PANEL_IMAGE: view.panelImage,
    BUY_IMAGE: view.buyImage,
    REWARD_POPUP_BACKGROUND_IMAGE: view.resultImage,
    REWARD_POPUP_HEADER_IMAGE: view.resultHeader,
  };
  for (const [key, node] of Object.entries(nodes)) showImage(doubleMiniGameAssets[key as keyof typeof nodes], node);
}

export const LuckySpinPopup = popup(
  ({ sceneTag }: LuckySpin) => `${sceneTag}/scene@_new.object`,
  parts,
  async (view, { gameType, page, troubleshootInfo = [] }: LuckySpin, host) => {
    const service = host.get(luckySpins);
    showPurse(host, view.purse, view.purseCoin);
    bindRegulationDisclaimer(host, view.disclaimer);
    bindLootBoxRegulation(host, view.lootBox);
    const showImage = dynamicImages(host, getAssetTag(gameType));
    setDynamicImages(view, showImage);
    const reels = new Reels(host, view, showImage);
    reels.setReel(reelsConfigurationDefault);
    view.result.state = 'hidden';
    view.spin.enabled = view.collect.enabled = false;
    view.first.state = view.second.state = 'waits';

    if (page) {
      host.start((me) => showPayTable(me, view));
      host.start(() => showTroubleshootInfoButton(host, view.troubleshoot, troubleshootInfo.join('\n')));
    }
    const sold = page && (await sell(host, view, page));
    if (page && !sold) return 'CLOSED';
    const game = page ? await covered(host, delivered) : service.current;
    if (!game) return 'CLOSED';
    view.close.visible = false;
    if (sold === 'ARE_YOU_SURE') await host.animate(play(view.buyPanel, 'hide'));
    else view.buyPanel.state = 'hide';
    view.title.text = words(host, sold === 'ARE_YOU_SURE' ? 'luckySpin_goodChoice' : 'luckySpin_yours');
    return (await new Play(host, view, reels, game).run()) ? 'PLAYED' : 'CLOSED';
  },
  { back: false, showing: 'empty' },
);
LuckySpinPopup.example = { sceneTag: 'LuckySpin', gameType: 'MGAP' };
