/*
 * Audits the file that a server leaves behind after simulated guests have played on it. checkBooks
 * opens the file twice, as a Store for the state of players and as a File for SQL on the journal,
 * and hands both to checks for coins and items, cards, clans, rooms, pairs and the tournament.
 * Each check compares two records of the same facts, such as the journal with the inventory, or a
 * list with a guest's memory, and returns a sentence for each mismatch. An empty list means that
 * the books agree.
 */
import { cardHistoryOf, albumsOf } from '../../../src/features/albums/glim-cards/collection.stand-in.ts';
import { cardWith, currentAlbum } from '../../../src/features/albums/glim-cards/seasons.stand-in.ts';
import { clans } from '../../../src/features/clans/clans/clans.stand-in.ts';
import { pointsOfPlayers } from '../../../src/features/clans/tournaments/tournaments.stand-in.ts';
import { matching } from '../../../src/features/social/matching/stand-in.ts';
import { positionsIn } from '../../../src/features/social/room/model/room.ts';
import { socialRooms } from '../../../src/features/social/room/stand-in.ts';
import { inCents, sum } from '../../../src/runtime/numbers.ts';
import { economy } from '../../../src/stand-in/economy.ts';
import { inventoryOf } from '../../../src/stand-in/inventory.ts';
import type { Player } from '../../../src/stand-in/player.ts';
import { everybody } from '../../../src/stand-in/storage.ts';
import { answerTo } from '../../../src/stand-in/transaction.ts';
import { File } from '../file.ts';
import { Store } from '../store.ts';
import { type Guest, machine, pairFeature } from './guest.ts';

type Counts = Record<string, number>;

/** How often each stands in a list. */
function counted(list: readonly (string | number)[]): Counts {
  const counts: Counts = {};
  for (const one of list) counts[one] = (counts[one] ?? 0) + 1;
  return counts;
}
/**
 * Gives each value that occurs more than once a single time, and as a string, since it has been a
 * key: 7, 7, 7, 9 gives "7".
 */
const twice = (list: readonly (string | number)[]) => Object.entries(counted(list)).flatMap(([one, count]) => (count > 1 ? one : []));

/** Reads the file of a server that has ended, and tells what does not add up there, or is not as the guests know it: a line each. */
export function checkBooks(path: string, guests: readonly Guest[]): string[] {
  const [store, file] = [new Store(path), new File(path)];
  // Runs a reading function on the row of one player, or on that of everybody for what players
  // share. The result passes through JSON, so the function has to return plain data: a Map or a
  // Set would lose its content. The row must exist.
  const look = <T>(read: (player: Player) => T, player: number = everybody) => JSON.parse(answerTo(store.row(player)!, read, 'look')) as T;
  try {
    return [
      ...guests.flatMap((guest) => [...checkCoinsAndItems(guest, file, look), ...checkCards(guest, look)]),
      ...checkClans(guests, look),
      ...checkRooms(guests, look),
      ...checkPairs(guests, look),
      ...checkTournament(guests, file, look),
    ];
  } finally {
    // Both are closed even when a check throws; the lines have been collected in full by then, so
    // nothing reads from them later.
    file.close();
    store.close();
  }
}
type Look = <T>(read: (player: Player) => T, player?: number) => T;

function checkCoinsAndItems({ id }: Guest, file: File, look: Look): string[] {
  const journal = file.all<{ guid: string | null; coins: number; items: string | null }>(
    'SELECT id AS guid, coins, items FROM journal WHERE player = ?',
    id,
  );
  // The journal holds changes, not balances, so the sum starts from the coins of the economy. If
  // that were 1000, entries of -50 and 200 would have to lead to 1150.
  const written: Counts = { coins: economy.coins };
  // Coins are spread in last and so are counted like one more item; an entry without items adds
  // coins alone.
  for (const { coins, items } of journal)
    for (const [sku, amount] of Object.entries({ ...(JSON.parse(items ?? '{}') as Counts), coins }))
      written[sku] = (written[sku] ?? 0) + amount;
  const held: Counts = { ...look(inventoryOf, id), coins: look(({ coins }) => coins, id) };
  // The keys of both sides are joined, so an item that is only held or only written is found too.
  // Sums of fractions drift, as 0.1 + 0.2 is not quite 0.3, hence inCents before the comparison
  // with 0. Entries without a guid are left out of the search for doubles.
  return [
    ...[...new Set([...Object.keys(held), ...Object.keys(written)])]
      .filter((sku) => inCents((held[sku] ?? 0) - (written[sku] ?? 0)) !== 0)
      .map((sku) => `Player ${id} has ${held[sku] ?? 0} of ${sku}, their journal leads to ${written[sku] ?? 0}.`),
    ...twice(journal.flatMap(({ guid }) => guid ?? [])).map((guid) => `Player ${id} was served twice for ${guid}.`),
  ];
}

/** The player's history has every card that has ever come, until it is full. */
const historyLength = 60;

function checkCards({ id, given, received }: Guest, look: Look): string[] {
  const { cards } = look(cardHistoryOf, id);
  // With 60 entries the history may have lost older cards, and counting it would raise false
  // alarms, so such a player is skipped.
  if (cards.length === historyLength) return [];
  const history = cards
    .filter(({ albumId }) => albumId === currentAlbum())
    .map(({ cardId, triggerType }) => ({ card: cardWith(cardId).id, triggerType })); // a copy on foil counts like any other
  const came = counted(history.map(({ card }) => card));
  const fromOthers = counted(history.filter(({ triggerType }) => ['GIFTING', 'CLAN_TRADE'].includes(triggerType)).map(({ card }) => card));
  const [gone, promised] = [counted(given), counted(received)];
  // The last round of the current album is the one compared; a player without any round holds
  // nothing.
  const held = look((player) => albumsOf(player).rounds[currentAlbum()]?.at(-1)?.cards ?? {}, id);
  return [
    ...Object.entries(came).flatMap(([card, count]) => {
      // What came less what the guest gave away must be there: 3 copies come and 1 given leave 2.
      // A card that never came is not looked at here.
      const [has, should] = [held[Number(card)]?.count ?? 0, count - (gone[card] ?? 0)];
      return has === should ? [] : `Player ${id} has ${has} copies of card ${card} instead of ${should}.`;
    }),
    ...Object.entries(promised).flatMap(([card, count]) =>
      (fromOthers[card] ?? 0) >= count
        ? []
        : `Player ${id} was given card ${card} ${count} times, and got it ${fromOthers[card] ?? 0} times.`,
    ),
  ];
}

function checkClans(guests: readonly Guest[], look: Look): string[] {
  const all = look(() => clans.all());
  // Ids are joined into one string to be compared with the guest's clan; a guest listed in clans 3
  // and 8 gives "3,8", which matches no single id.
  const namesOf = (some: typeof all) => some.map(({ id }) => id).join();
  return [
    ...twice(all.map(({ name }) => name)).map((name) => `There are two clans "${name}".`),
    ...all.flatMap(({ name, capacity, members }) => [
      ...twice(members.map(({ id }) => id)).map((id) => `Player ${id} is in "${name}" twice.`),
      ...(members.length > capacity ? [`"${name}" has ${members.length} members and room for ${capacity}.`] : []),
      ...(members.some(({ role }) => role === 'ADMIN') ? [] : [`Nobody leads "${name}".`]),
    ]),
    ...guests.flatMap(({ id, clan }) => {
      // Membership is recorded twice, in the clans' member lists and with the player, and both
      // must agree with what the guest remembers.
      const [listed, own] = [
        namesOf(all.filter(({ members }) => members.some((one) => one.id === id))),
        namesOf(look(() => clans.allOf({ id }))),
      ];
      return listed === clan && own === clan ? [] : `Player ${id} is in clan "${clan}", listed in "${listed}", and has "${own}" noted.`;
    }),
  ];
}

function checkRooms(guests: readonly Guest[], look: Look): string[] {
  const rooms = look(() => socialRooms.all());
  return [
    ...rooms.flatMap(({ id, members, state }) => {
      const places = positionsIn(state);
      // Ids become strings on both sides and are sorted, because the order of members and of
      // places may differ. The sort goes by text, so 7 and 12 give "12,7" on either side.
      const [here, standing] = [members.map((one) => String(one.id)), places.map(([userId]) => userId)].map((ids) => ids.sort().join());
      return [
        ...(here === standing ? [] : [`In room ${id} are ${here}, but its places are held by ${standing}.`]),
        ...twice(places.map(([, position]) => `${position.type} ${position.id}`)).map((place) => `Two people hold ${place} in room ${id}.`),
      ];
    }),
    ...guests.flatMap(({ id, stay }) => {
      // A guest who stays must be listed in exactly one room, any other in none; being left behind
      // in a second room is therefore reported as well.
      const count = rooms.filter(({ members }) => members.some((one) => one.id === id)).length;
      return count === (stay ? 1 : 0) ? [] : `Player ${id} is in ${stay ? 'a room' : 'no room'}, and listed in ${count}.`;
    }),
  ];
}

function checkPairs(guests: readonly Guest[], look: Look): string[] {
  const { pairs, invitations } = look(matching);
  // The smaller id comes first, so an invitation from 9 to 4 and the pair of 4 and 9 have the same
  // name, "4 and 9", and can be compared.
  const nameOf = (...people: readonly number[]) => people.toSorted((a, b) => a - b).join(' and ');
  const [paired, invited] = [
    pairs.filter(({ feature }) => feature === pairFeature).map(({ people }) => nameOf(...people)),
    invitations.filter(({ feature }) => feature === pairFeature).map(({ from, to }) => nameOf(from, to)),
  ];
  // An invitation may have become a pair or still be open. Either will do for a guest's partner;
  // only when both are missing has it been lost.
  const known = new Set([...paired, ...invited]);
  return [
    ...twice(paired).map((pair) => `Players ${pair} are a pair twice.`),
    ...new Set(paired.filter((pair) => invited.includes(pair)).map((pair) => `Players ${pair} are a pair, and one is still invited.`)),
    ...guests.flatMap(({ id, partners }) =>
      [...partners].flatMap((partner) =>
        known.has(nameOf(id, partner)) ? [] : `Nothing is left of the invitation between ${nameOf(id, partner)}.`,
      ),
    ),
  ];
}

/** Whatever guests have spun, they have spun as members of some clan: 5 points for each spin, 25 for a great one. */
function checkTournament(guests: readonly Guest[], file: File, look: Look): string[] {
  const earned = look(pointsOfPlayers);
  // The points are worked out anew from the answers to spins in the journal. Each guest's one bet
  // is applied to all their spins, so it must not change during the run.
  const spins = guests.flatMap(({ id, bet }) =>
    file
      .all<{ answer: string }>('SELECT answer FROM journal WHERE player = ? AND what = ?', id, `main_server_path/${machine}/spin`)
      .map(({ answer }) => {
        const { response } = JSON.parse(answer) as { response: { spinResult: { winAmount: number } } };
        // With a bet of 20, a win of 200 brings 25 points and a win of 199 brings 5.
        return response.spinResult.winAmount >= 10 * bet ? 25 : 5;
      }),
  );
  // Three common spins and a great one must make 40 points. Only the listed guests' spins are
  // summed, so those of another player would be missing from the sum.
  return earned === sum(spins) ? [] : [`The clans have ${earned} points in their tournament, for spins that bring ${sum(spins)}.`];
}
