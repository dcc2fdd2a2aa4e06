/*
 * Plays the favourites' server from a list kept for each player, so that the feature can run
 * without a real one.
 */
import { segments } from '../../runtime/server/flags.ts';
import { operators } from '../../stand-in/operators.ts';
import { keeps } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { FavoritesServer } from './server.ts';

operators({ on: [segments.FAVORITES] });

/**
 * The largest list that add accepts; exactly 60 still fits.
 */
const most = 60;
export const favoritesOf = keeps('favorites', () => ({ machineIds: [] as number[] }));

export const favoritesStandIn = standIn(FavoritesServer, {
  list: favoritesOf,
  add(player, { machineIds }) {
    // The set drops ids that are there already, so adding a favourite again succeeds even with a
    // full list.
    const all = [...new Set([...favoritesOf(player).machineIds, ...machineIds])];
    // All or nothing: with 59 kept, two new ids would make 61, so neither is stored and the answer
    // is a refusal.
    if (all.length <= most) favoritesOf(player).machineIds = all;
    return { isSuccess: all.length <= most };
  },
  remove(player, { machineIds }) {
    const own = favoritesOf(player);
    // Ids that aren't in the list are passed over, and the answer is still a success.
    own.machineIds = own.machineIds.filter((id) => !machineIds.includes(id));
    return { isSuccess: true };
  },
});
