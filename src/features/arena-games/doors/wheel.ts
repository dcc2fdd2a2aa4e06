/*
 * Runs the jackpot wheels of the doors game, both the one a pick brings and the premium one for
 * sale afterwards. A pick's wheel is played first, then the sale opens, and a purchase launches a
 * second wheel in the same way. The sale popup answers true only after delivery, and the launch
 * depends on that answer.
 */
import { popup } from '../../../framework/popups/popup.ts';
import { closes, counted, label } from '../../../framework/views/view.ts';
import type { PickGameBoard, PickResult } from '../../../minigames/pick-games/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import { commas } from '../../../runtime/formats.ts';
import type { Host } from '../../../runtime/host.ts';
import { text } from '../../../runtime/record.ts';
import { logEvent } from '../../../runtime/server.ts';
import { Signal } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';
import { getBenefitOfSku, getPaymentPageByType, type PaymentPage } from '../../../store/pages/api.ts';
import { getAdditionalData, SkuId } from '../../../store/rewards/api.ts';
import { buyButtonParts, usePaymentPagePurchase } from '../../../store/selling/api.ts';
import { JackpotAndWheel } from '../../in-machine/jackpots/wheel-game/api.ts';
import { log, train, type } from './game.ts';
import { loadJackpots } from './jackpot-bar.ts';
import { isWheel } from './model.ts';

const pageType = 'DOORS_PREMIUM_WHEEL';

/**
 * Besides its buttons the popup has an end of its own: it lasts until the train's finish time, or
 * without limit while no train is known.
 */
const PremiumWheelPopup = popup(
  'DoorsGame/Popups/scenePremiumWheel.object',
  { ...buyButtonParts, description: label('descriptionTxt'), close: counted(closes('closeBtn', 'CLOSE')) },
  async (view, maxCoins: number | undefined, host) => {
    // With no amount known, or with 0, the scene's own text stays.
    if (maxCoins) view.description.text = words(host, 'doors_premiumUpTo', commas(maxCoins));
    // Joins the purchase, which reports delivery through a callback, to the popup, which waits for
    // a signal.
    const bought = new Signal();
    await usePaymentPagePurchase(host, { pageType, source: 'DOORS_GAME', view, onDelivered: () => bought.emit() });
    await host.next(bought);
    // Tells a delivered purchase from CLOSE and from running out of time, which do not answer
    // true.
    return true;
  },
  { until: (_, host) => host.get(train).value?.finishTime ?? Infinity },
);

/** The server has granted it with the pick. One that the player leaves now comes again elsewhere. */
const launchWheel = (host: Host) => host.ask(JackpotAndWheel.run, { gameGuid: '', source: type });

/** The most coins that the wheel for sale can bring, if the server tells. */
async function maxCoinsOf(host: Host, { firstOption }: PaymentPage): Promise<number | undefined> {
  // The wheel may be absent from the option, and its data may lack a configuration; both end in
  // undefined at the check below.
  const wheel = getBenefitOfSku(firstOption, SkuId.JACKPOT_AND_WHEEL);
  const { gameConfigId = '' } = (wheel && getAdditionalData(wheel, { gameConfigId: text })) ?? {};
  if (!gameConfigId) return undefined;
  // The amount only decorates the popup, so a load without a result gives undefined and does not
  // stop the sale.
  return (await host.attempt(loadJackpots(host, { jackpotWheels: [{ gameConfigId }] })))?.get(gameConfigId);
}

export async function buyAndLaunchPremiumWheel(host: Host, { currentBoardId }: Pick<PickGameBoard, 'currentBoardId'>): Promise<void> {
  const page = await getPaymentPageByType(host, pageType);
  // The largest win is looked up before the popup shows. Without a page there is nothing to show,
  // and the right side is not evaluated.
  if (!page || (await host.show(PremiumWheelPopup, await maxCoinsOf(host, page))) !== true)
    return log.info('Failed to purchase premium wheel');
  logEvent(host, 'premiumWheelPurchaseEvent', { board_id: String(currentBoardId) });
  log.info('Premium wheel purchased successfully');
  // Reached only after delivery, since the wheel has to be granted before it can be run.
  await launchWheel(host);
}

/** Plays the jackpot wheel that a pick has brought, and answers whether there was one. */
export async function playWheelOf(host: Host, board: PickGameBoard, { rewardInfoList }: PickResult): Promise<boolean> {
  // Takes the first wheel among the rewards; further ones in the same pick are not looked at.
  const wheel = rewardInfoList.find(isWheel);
  if (wheel) log.info(`Jackpot wheel saved. Config id: ${wheel.gameConfigId}.`);
  else log.info(`Jackpot wheel not found. Board id: ${board.currentBoardId}.`);
  if (!wheel || !isServed(host, JackpotAndWheel.run)) return false; // without the feature it waits on the server
  // Awaited, so the sale does not open over a wheel that is still turning.
  await launchWheel(host);
  await buyAndLaunchPremiumWheel(host, board);
  // True whether or not the player bought the premium wheel, for the answer is about the pick's
  // own wheel.
  return true;
}
