import { clock } from '../../runtime/clock.ts';
import type { Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import type { Promotion } from './promotions.ts';
import { PromotionServer } from './server.ts';

const sources: ((player: Player) => Promotion | undefined)[] = [];

/** A feature's promotion, while it runs for the player. */
export const promotes = (source: (player: Player) => Promotion | undefined): void => void sources.push(source);

export const promotionStandIn = standIn(PromotionServer, {
  active: (player) =>
    sources
      .flatMap((source) => source(player) ?? [])
      .map((promotion) => ({ ...promotion, endsAt: promotion.endsAt - clock.now() }))
      .filter(({ endsAt }) => endsAt > 0),
});
