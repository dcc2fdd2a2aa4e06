/** What happens on the screens of both draws. */
import { AllowNotifications } from '../../features/app/push-notifications/api.ts';
import { Club } from '../../features/social/club/api.ts';
import { collectCoins, Purse } from '../../framework/coins.ts';
import { count, sound } from '../../framework/motion.ts';
import { offer } from '../../framework/outlets.ts';
import { RollingNumber } from '../../framework/rolling-number.ts';
import { routeErrorPopup } from '../../framework/toolkit/popups.ts';
import { button, covered, holder, IRemoteAssetsHandler, label, states, type View } from '../../framework/view.ts';
import { isServed } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Ended } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { BonusType } from '../../runtime/server/kinds.ts';
import { wallet } from '../../runtime/wallet.ts';
import { commas } from '../../runtime/words.ts';
import { userBonuses } from '../../store/user-bonuses/api.ts';
import { LottoClubOutlet } from './api.ts';

const log = logger('LottoBonus', Category.FEATURE | Category.API);

export const showParts = {
  balls: holder('ballAnim'),
  purse: label('purseTxt'),
  purseCoin: holder('purseCoin'),
  /** The club tells there what its members get, until the balls are set going. */
  club: holder('clubIndication'),
  introWin: label('introWinTxt'),
  skipBox: states('skipBtnContainer', 'show', 'hide'),
  skip: button('skipBtn'),
  shuffle: button('btnShuffle'),
  result: states('result', 'Show', 'Hide'),
  winNumber: states('win_number', 'static', 'anim', 'end'),
  win: label('txt_win'),
  collect: button('btn_collect'),
};
export type ShowView = View<typeof showParts>;

export const loadAssets = (host: Host): Promise<boolean | undefined> =>
  covered(host, (me) => me.wait(me.get(IRemoteAssetsHandler).request('LottoBonus')));

/** The player's coins, to which the won ones fly, and what the club brings. */
export function openShow(host: Host, view: ShowView): void {
  const purse = host.get(wallet);
  const coins = new RollingNumber(view.purse, purse.shown, (now) => (view.purse.text = commas(Math.round(now))));
  host.on(purse.changed, () => (coins.goal = purse.shown));
  offer(host, Purse, view.purseCoin);
  offer(host, LottoClubOutlet, view.club);
}

export const showClubBenefit = async (host: Host): Promise<void> => {
  if (isServed(host, Club.showBenefit)) await host.ask(Club.showBenefit, { benefit: 'time_bonus', showingBehavior: 'null' });
};

/** Plays something that the player may cut short; what comes after it must not need it. */
export const skippable = (host: Host, view: ShowView, canSkip: boolean, flow: (me: Host) => Promise<unknown>): Promise<unknown> =>
  host.run(async (me) => {
    view.skipBox.state = canSkip ? 'show' : 'hide';
    me.own(() => void (view.skipBox.state = 'hide'));
    if (canSkip) me.on(view.skip.tapped, () => me.end());
    await flow(me);
  });

const countMs = 1100;

export async function playCountingAnimation(host: Host, view: ShowView, from: number, to: number): Promise<void> {
  view.winNumber.state = 'anim';
  try {
    await host.animate(count(view.win, from, to, countMs));
  } finally {
    view.winNumber.state = 'static';
  }
}

/** However the counting went, this is what the player has won. */
export async function showTotal(host: Host, view: ShowView, coins: number): Promise<void> {
  view.win.text = commas(coins);
  view.winNumber.state = 'end';
  view.collect.visible = true;
  await host.animate(sound('popup-open'));
}

/** Asks the server for the draw while the balls whirl. Nothing when it can't be had: the player has read why, and the draw waits for them. */
export async function drawOrTell<R>(host: Host, bonusType: BonusType, draw: () => Promise<R>): Promise<R | undefined> {
  try {
    return await draw();
  } catch (error) {
    if (error instanceof Ended) throw error;
    log.error(`ProcessBonus returns exception: BonusType = ${bonusType}`, error);
    await routeErrorPopup(host, error);
    return undefined;
  }
}

/** Pays what has been drawn. Answers whether it did. */
export async function finish(host: Host, view: ShowView, bonusId: string): Promise<boolean> {
  await host.next(view.collect.tapped);
  view.collect.enabled = false;
  let isPaid = false;
  await collectCoins(host, view.win, async () => (isPaid = (await host.wait(host.get(userBonuses).collect(bonusId))) !== undefined));
  if (isPaid) {
    log.info('Bonus collected');
    await host.ask(AllowNotifications.checkTrigger, { source: 'LOTTO_BONUS' });
  } else {
    log.error('Failed to collect Bonus');
    await routeErrorPopup(host);
  }
  return isPaid;
}
