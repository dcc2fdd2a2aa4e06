import { hasFlag } from '../../../framework/feature.ts';
import { playMusic, sound } from '../../../framework/motion/motion.ts';
import { busy, orTellFailure } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { sessionVisit } from '../../../framework/screen/session-visit.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { showBadge, showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { build, button, closes, counted, holder, label, progress, states, touch } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { after } from '../../../runtime/signal.ts';
import { play } from '../../../runtime/steps.ts';
import { latest, shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { deliveries } from '../../../store/api.ts';
import { faceOf, type Sku, SkuId } from '../../../store/rewards/api.ts';
import { BuyButton, purchasePaymentPageOption, showOptionPrice } from '../../../store/selling/api.ts';
import {
  type BoardGameFullInfo,
  type BoardPlayResult,
  type BoardReward,
  type BoardShortInfo,
  filterOnlyBoardPrize,
  filterOnlyMapPrize,
  getActiveBoard,
} from '../board-games/api.ts';
import { onBoard, type Pay, runOver, showGameRules, tellUnlessGone } from '../kit/api.ts';
import { assetId, loadDynamicAssets, loadRemoteAssets } from './assets.ts';
import { galaxyBoard, isBitten, isCrossed, wayOf } from './board.ts';
import { activate, loadBoostersPaymentOptions, multiWheel, shield } from './boosters.ts';
import { challenge, dice, diceLeft, log, refreshState, snakes } from './game.ts';
import { outOfDiceOffer } from './offer.ts';
import { DonePopup, InactivePopup, WinPopup } from './popups.ts';
import { galaxy as theme } from './theme.ts';
import { MultiWheelPopup } from './wheel.ts';

const rules = {
  assetId,
  title: 'snlV2_title',
  theme,
  rules: [
    ['SnlV2/die-star', 'snlV2_rule1'],
    ['SnlV2/rocket', 'snlV2_rule2'],
    ['SnlV2/bubble', 'snlV2_rule3'],
  ],
} as const;

const tooltipMs = 3500;
const betweenRollsMs = 350;

/** The prize for the board: its coins, and what comes on top. */
export function progressSkus(info: BoardGameFullInfo): { readonly mainIcon?: Sku; readonly extraIcon?: Sku } {
  const rewards = getActiveBoard(info)?.rewards ?? [];
  const mainIcon = rewards.find(({ skuId }) => skuId === SkuId.COINS);
  const extraIcon = rewards.find((sku) => sku !== mainIcon);
  return { ...(mainIcon && { mainIcon }), ...(extraIcon && { extraIcon }) };
}

const Arena = popup(
  'SnlV2/Arena/sceneSnlV2Arena@.object',
  {
    ...timerParts,
    board: holder('board'),
    pawn: holder('pawnHolder'),
    pawnBubble: holder('pawnBubble'),
    stage: label('stageTxt'),
    panel: states('panelStates', 'DefaultPanel', 'ExtraSkuPanel'),
    cycleReward: holder('cycleRewardHolder'),
    cycleText: label('cycleRewardTxt'),
    extraCycleReward: holder('extraCycleRewardHolder'),
    extraText: label('extraCycleRewardTxt'),
    shieldTooltip: states('shieldTooltip', 'hide', 'show'),
    dice: label('diceTxt'),
    nextDie: progress('nextDieProgress'),
    die: states('die', 'rests', 'rolls'),
    dieText: label('dieTxt'),
    roll: counted(button('rollBtn')),
    autoRoll: states('autoRoll', 'gone', 'off', 'on'),
    wheel: counted(button('multiWheelBtn')),
    wheelState: states('multiWheel', 'idle', 'armed'),
    wheelCount: holder('multiWheelBadge'),
    buyWheel: holder('multiWheelPurchase'),
    shield: counted(button('shieldBtn')),
    shieldState: states('shield', 'idle', 'armed'),
    shieldCount: holder('shieldBadge'),
    buyShield: holder('shieldPurchase'),
    info: counted(button('infoBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, { expiresAt: endsAt, challengeId: configId }: BoardShortInfo, host) => {
    const [table, purse] = [host.get(snakes.board), host.get(dice)];
    const galaxy = galaxyBoard(host, view.board, view.pawn);
    const canAutoRoll = hasFlag(host, 'SnakesV2AutoRoll');
    const isAutoRolling = new Observable(false);
    let shown = table.value;

    playMusic(host, 'SnlV2/music');
    showTimer(host, view, endsAt);

    let prizes = host.child();
    async function setProgressSkus({ mainIcon, extraIcon }: ReturnType<typeof progressSkus>): Promise<void> {
      prizes.end();
      const me = (prizes = host.child());
      view.panel.state = extraIcon ? 'ExtraSkuPanel' : 'DefaultPanel';
      view.cycleText.text = view.extraText.text = '';
      await Promise.all([
        mainIcon && faceOf(mainIcon)(me, { icon: view.cycleReward, caption: view.cycleText }),
        extraIcon && faceOf(extraIcon)(me, { icon: view.extraCycleReward, caption: view.extraText }),
      ]);
    }
    const showShieldTooltip = latest(host, async (me) => {
      view.shieldTooltip.state = 'show';
      me.own(() => void (view.shieldTooltip.state = 'hide'));
      await me.choice({ tired: after(tooltipMs), touched: touch });
    });

    function showBoosters({ boosters }: BoardGameFullInfo): void {
      const [wheel, bubble] = [multiWheel.stateOf(boosters), shield.stateOf(boosters)];
      view.wheelState.state = wheel.isArmed ? 'armed' : 'idle';
      view.shieldState.state = bubble.isArmed ? 'armed' : 'idle';
      view.pawnBubble.visible = bubble.isArmed;
      showBadge(view.wheelCount, wheel.balance);
      showBadge(view.shieldCount, bubble.balance);
    }
    const move = onBoard(host, snakes, (info) => {
      shown = info;
      showBoosters(info);
      galaxy.show(info);
      host.start(() => setProgressSkus(progressSkus(info)));
      view.stage.text = words(host, 'snlV2_stage', getActiveBoard(info)?.stageNumber ?? 1, info.boards.length);
    });

    // --- the wheel ---------------------------------------------------------------------------------------------

    /** What the player has seen it stop at for their next roll. */
    let wheelRestsAt = 1;
    const showWheel = shared(
      host,
      async (me, multiplier: number) => {
        if (wheelRestsAt === multiplier) return;
        if (await me.show(MultiWheelPopup, { segments: shown.moveBoostSegments, multiplier })) wheelRestsAt = multiplier;
      },
      (multiplier) => multiplier,
    );

    // --- a roll ------------------------------------------------------------------------------------------------

    async function celebrate(me: Host, rewards: readonly BoardReward[], pay: Pay): Promise<void> {
      const skusOf = (all: readonly BoardReward[]) => all.map(({ sku }) => sku);
      const [board, whole] = [skusOf(filterOnlyBoardPrize(rewards)), skusOf(filterOnlyMapPrize(rewards))];
      await me.animate(sound('SnlV2/won'));
      await me.show(WinPopup, { kind: 'board', skus: board });
      await pay(view.board, board);
      if (whole.length === 0) return;
      await me.show(WinPopup, { kind: 'challenge', skus: whole });
      await pay(view.board, whole);
    }
    async function showRoll(me: Host, result: BoardPlayResult, pay: Pay): Promise<void> {
      const { wedge, boosters, rewards } = result;
      view.dieText.text = String(wedge.value);
      await me.animate(play(view.die, 'rolls'));
      // Some servers turn the wheel only with the roll.
      if (boosters.moveMultiplier > 1) await showWheel(boosters.moveMultiplier);
      wheelRestsAt = 1;
      const way = wayOf(shown.boardStructure, result);
      await galaxy.hop(way);
      if (isBitten(way) && hasFlag(me, 'SnakesV2Shield')) host.start(() => showShieldTooltip());
      if (isCrossed(shown.boardStructure, result)) await celebrate(me, rewards, pay);
      else if (rewards.length > 0) await pay(galaxy.pawn, snakes.rewardsOf(result));
    }
    const isOver = ({ boards }: BoardGameFullInfo) => boards.length > 0 && boards.every(({ state }) => state === 'COMPLETED');
    /** Answers whether the die has rolled. */
    const roll = shared(host, async (me) => {
      if (diceLeft(purse.value) === 0) {
        await showTip(me, view.roll, words(me, 'snlV2_noDice'), tooltipMs);
        return false;
      }
      if (isOver(table.value)) {
        await me.show(DonePopup);
        return false;
      }
      view.roll.enabled = isAutoRolling.value; // a tap then stops it
      try {
        const played = move([], (result, pay) => showRoll(me, result, pay));
        return (await orTellFailure(me, played, tellUnlessGone(challenge))) !== undefined;
      } finally {
        view.roll.enabled = true;
      }
    });

    const updateRollPanel = () => {
      const isEnabled = canAutoRoll && diceLeft(purse.isKnown ? purse.value : undefined) > 0;
      if (!isEnabled) isAutoRolling.value = false;
      view.autoRoll.state = !isEnabled ? 'gone' : isAutoRolling.value ? 'on' : 'off';
    };
    async function rollAutomatically(): Promise<void> {
      if (isAutoRolling.value || !canAutoRoll || diceLeft(purse.value) === 0) return;
      isAutoRolling.value = true;
      try {
        while (isAutoRolling.value && (await roll())) await host.delay(betweenRollsMs);
      } finally {
        isAutoRolling.value = false;
      }
    }
    isAutoRolling.watch(host, updateRollPanel);
    purse.watch(host, (now) => {
      view.dice.text = String(diceLeft(now));
      view.nextDie.value = now?.amount ? Math.min(1, (now.total ?? 0) / now.amount) : 0;
      updateRollPanel();
    });
    host.on(view.roll.held, () => void host.start(rollAutomatically));
    host.on(view.roll.tapped, () => {
      if (isAutoRolling.value) isAutoRolling.value = false;
      else host.start(() => roll()); // no promise, or the tap that stops the rolling would be lost
    });

    // --- boosters ----------------------------------------------------------------------------------------------

    const armWheel = shared(host, async (me) => {
      const before = table.value.boosters.moveMultiplier;
      if (!(await activate(me, multiWheel))) return;
      const { boosters } = await me.wait(table.refresh());
      // The same number as before may be that of the last roll. The wheel then turns with the next one.
      if (boosters.moveMultiplier > 1 && boosters.moveMultiplier !== before) host.start(() => showWheel(boosters.moveMultiplier));
    });
    const armShield = shared(host, async (me) => {
      if (await activate(me, shield)) await me.animate(sound('SnlV2/bubble'));
    });
    host.on(view.wheel.tapped, () => armWheel());
    host.on(view.shield.tapped, () => armShield());
    view.wheel.visible = hasFlag(host, 'SnakesV2MultiWheel');
    view.shield.visible = hasFlag(host, 'SnakesV2Shield');
    host.on(deliveries('SNL_MULTI_WHEEL', 'SNL_PERSISTENT_SHIELD'), () => refreshState(host));
    host.start(async () => {
      const places = { SNL_MULTI_WHEEL: view.buyWheel, SNL_PERSISTENT_SHIELD: view.buyShield } as const;
      for (const option of await loadBoostersPaymentOptions(host)) {
        const place = places[option.paymentPageType as keyof typeof places];
        if (!place) continue;
        const button = await build(host, BuyButton, place);
        await showOptionPrice(host, button, option);
        host.on(button.buy.tapped, async () => {
          if (await purchasePaymentPageOption(host, option, option.paymentPageType as 'SNL_MULTI_WHEEL')) await refreshState(host);
        });
      }
    });

    host.on(view.info.tapped, () => {
      log.info('Opening info page');
      isAutoRolling.value = false;
      return showGameRules(host, rules);
    });
    outOfDiceOffer(host);
    await runOver(host, { endsAt, configId }, challenge);
    return 'OVER' as const;
  },
  { showing: { snapshot: true } },
);

/** Opens the galaxy in front of lobby or machine. */
export const openArena = sessionVisit(async (host) => {
  const running = await busy(host, async (me) => {
    const info = await me.ask(challenge);
    if (!info) return 'OVER';
    if (!(await loadRemoteAssets(me))) throw new Error('The arena has not been downloaded');
    await Promise.all([loadDynamicAssets(me), me.ask(snakes.board), me.ask(dice)]);
    return info;
  });
  if (!running) return; // the player has read why
  if (running === 'OVER' || (await host.show(Arena, running)) === 'OVER') await host.show(InactivePopup);
});
