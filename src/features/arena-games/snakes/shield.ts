import { hasFlag } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, counted, states, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { Signal } from '../../../runtime/signal.ts';
import { play } from '../../../runtime/steps.ts';
import { buy, DEFAULT_OFFER_TRIGGER, deliveries } from '../../../store/api.ts';
import { getPaymentPageByType, type PageOption } from '../../../store/pages/api.ts';
import { buyButtonParts, showOptionPrice } from '../../../store/selling/api.ts';
import type { BoardMoveResult } from '../board-games/api.ts';
import { snakes } from './game.ts';
import { ShieldInfoPopup } from './popups.ts';

const hasShields = (host: Host): boolean => hasFlag(host, segments.SNAKES_AND_LADDERS_SHIELD);

const getSnakeShieldOption = async (host: Host): Promise<PageOption | undefined> =>
  (await getPaymentPageByType(host, 'SNAKE_SHIELD'))?.firstOption;

/** A snake has carried the player down, or could do so next: a parasol would keep it off. */
const ShieldTooltip = popup(
  'SnlGame/Popups/sceneShieldTooltip.object',
  { ...buyButtonParts, info: counted(button('shieldInfoBtn')), close: counted(closes('closeBtn', 'CLOSE')) },
  async (view, option: PageOption, host) => {
    host.on(view.info.tapped, () => host.show(ShieldInfoPopup));
    await showOptionPrice(host, view, option);
    const bought = new Signal();
    host.on(deliveries('SNAKE_SHIELD'), () => bought.emit());
    host.on(view.buy.tapped, async () => {
      const how = { source: 'SNAKE_SHIELD', popups: 'NO_SUCCESS_POPUP', refill: { GEMS: DEFAULT_OFFER_TRIGGER } } as const;
      const { outcome, status } = await buy(host, option, how);
      if (outcome === 'delivered' || status === 'OVER') bought.emit(); // maybe on another device
    });
    await host.next(bought);
    await host.get(snakes.board).refresh(); // it says that the parasol is up
    return 'BOUGHT' as const;
  },
  { until: (_, host) => host.get(snakes.board).value.expiresAt },
);

/** With the last die, the player hears of the shield before anything else. */
export async function showShieldTooltipOnNoMoves(host: Host, { offerShield }: BoardMoveResult): Promise<void> {
  const option = hasShields(host) && offerShield ? await host.attempt(getSnakeShieldOption(host)) : undefined;
  if (option) await host.show(ShieldTooltip, option);
}

export const shieldParts = { shield: counted(button('shieldBtn')), shieldState: states('shield', 'NO_SHIELD', 'ON', 'USED', 'WASTED') };

/** The parasol beside the board, for players who may have one. Shows what has become of it. */
export function addSnakesShield(host: Host, view: View<typeof shieldParts>) {
  view.shield.visible = hasShields(host);
  const isOn = () => view.shieldState.state === 'ON';
  host.on(view.shield.tapped, async () => {
    const option = isOn() ? 'NONE' : await busy(host, async (me) => (await getSnakeShieldOption(me)) ?? 'NONE');
    if (option === 'NONE') await host.show(ShieldInfoPopup);
    else if (option) await host.show(ShieldTooltip, option);
  });
  return {
    show: (shieldOn: boolean) => void (view.shieldState.state = shieldOn ? 'ON' : 'NO_SHIELD'),
    /** It has held a snake off, or nobody needed it on this board. */
    async rolled({ shield }: BoardMoveResult): Promise<void> {
      if (shield === 'USED' || shield === 'WASTED') await host.animate(play(view.shieldState, shield));
    },
  };
}
