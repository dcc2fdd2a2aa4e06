import { popup } from '../../../framework/popups/popup.ts';
import { closes, counted } from '../../../framework/views/view.ts';
import type { PickGameBoard, PickResult } from '../../../minigames/pick-games/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { Signal } from '../../../runtime/signal.ts';
import { getPaymentPageByType } from '../../../store/pages/api.ts';
import { buyButtonParts, usePaymentPagePurchase } from '../../../store/selling/api.ts';
import { JackpotAndWheel } from '../../in-machine/jackpots/wheel-game/api.ts';
import { log, type } from './game.ts';
import { isWheel } from './model.ts';

const pageType = 'DOORS_PREMIUM_WHEEL';

const PremiumWheelPopup = popup(
  'DoorsGame/Popups/scenePremiumWheel.object',
  { ...buyButtonParts, close: counted(closes('closeBtn', 'CLOSE')) },
  async (view, _: void, host) => {
    const bought = new Signal();
    await usePaymentPagePurchase(host, { pageType, source: 'DOORS_GAME', view, onDelivered: () => bought.emit() });
    await host.next(bought);
    return true;
  },
);

/** The server has granted it with the pick. One that the player leaves now comes again elsewhere. */
const launchWheel = (host: Host) => host.ask(JackpotAndWheel.run, { gameGuid: '', source: type });

async function buyAndLaunchPremiumWheel(host: Host, { currentBoardId }: PickGameBoard): Promise<void> {
  const isSold = (await getPaymentPageByType(host, pageType)) !== undefined;
  if (!isSold || (await host.show(PremiumWheelPopup)) !== true) return log.info('Failed to purchase premium wheel');
  logEvent(host, 'premiumWheelPurchaseEvent', { board_id: String(currentBoardId) });
  log.info('Premium wheel purchased successfully');
  await launchWheel(host);
}

/** Plays the jackpot wheel that a pick has brought, and answers whether there was one. */
export async function playWheelOf(host: Host, board: PickGameBoard, { rewardInfoList }: PickResult): Promise<boolean> {
  const wheel = rewardInfoList.find(isWheel);
  if (wheel) log.info(`Jackpot wheel saved. Config id: ${wheel.gameConfigId}.`);
  else log.info(`Jackpot wheel not found. Board id: ${board.currentBoardId}.`);
  if (!wheel || !isServed(host, JackpotAndWheel.run)) return false; // without the feature it waits on the server
  await launchWheel(host);
  await buyAndLaunchPremiumWheel(host, board);
  return true;
}
