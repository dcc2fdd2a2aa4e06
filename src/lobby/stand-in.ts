import { amountIn, growthOf, jackpotOn, poolOf } from '../features/in-machine/jackpots/progressive/pools.stand-in.ts';
import { registry } from '../machines/registry.ts';
import { list } from '../runtime/record.ts';
import { segments } from '../runtime/server/flags.ts';
import { isOn } from '../stand-in/flags.ts';
import { externalMachines, listClubMachines, listMachines, machineOfTheDay, mayPlay } from '../stand-in/machines.ts';
import { operators } from '../stand-in/operators.ts';
import type { Player } from '../stand-in/player.ts';
import { standIn } from '../stand-in/stand-in.ts';
import { dayEndsIn } from '../stand-in/time.ts';
import { LobbyServer, MachineRow } from './server.ts';

/** How the plaque of a shared jackpot looks, by the jackpot's number. */
const plaques: Readonly<Record<number, MachineRow['jackpotLabel']>> = { 2: 'CashLink', 3: 'TrillionaireLink' };

/** Leads the hall, and the guide takes newcomers there: its reels make them wait, and its free spins begin with a show. */
const showpiece = 614;
const faces = Object.values(registry).sort(
  (a, b) => Number(b.machine === showpiece) - Number(a.machine === showpiece) || a.level - b.level,
);
const newest = Math.max(...faces.map(({ machine }) => machine));
const machines = list(MachineRow)(
  faces.map(({ machine: id, name, level, isLarge }) => ({
    id,
    name,
    level,
    packages: ['symbols', `themes/${id}`],
    isLarge,
    isNew: id === newest,
    isAnimated: isLarge || jackpotOn(id) !== undefined,
    jackpotLabel: plaques[jackpotOn(id)?.id ?? 0],
  })),
);

listMachines(machines);

/** Rooms repeat machines of the hall: the oldest are the classics, and the club has those that open last. */
const classics = machines.toSorted((a, b) => a.id - b.id).slice(0, Math.ceil(machines.length / 4));
const club = machines.slice(-6);
listClubMachines(club.map(({ id }) => id));

/** What the largest pool holds now, until the client asks for all of them. */
function withJackpot(machine: MachineRow): MachineRow {
  const jackpot = jackpotOn(machine.id);
  const largest = jackpot?.pools.at(-1);
  if (!jackpot || !largest) return machine;
  return { ...machine, jackpotPerSecond: growthOf(largest), jackpot: Math.floor(amountIn(poolOf(jackpot.id, largest), largest)) };
}

operators({
  on: [segments.CLASSIC_ROOM, 'oneRoomArenaScrolling', 'lobbyMachineLongIcons', 'lobbyItemsDynamicOrder', 'lobbyBackgroundAnimation'],
  settings: {
    // NEW_CONTENT, VIP_PREMIUM or REEL_OWNERS, until a time in ms or for ever.
    BADGES: {
      badges: [
        { machine_id: 709, badge_type: 'NEW_CONTENT', expiration_ts: 0 },
        { machine_id: 469, badge_type: 'REEL_OWNERS', expiration_ts: 0 },
      ],
    },
    ARENA_ITEMS_ORDER: {
      lobbyGamesArena: ['features', 'playlistDynamicFrames', 'playlists', 'banners', 'royalJackpot', 'dynamicBanners'].map((itemId) => ({
        itemId,
      })),
    },
    LOBBY_BACKGROUND_ANIMATION: { lobbyBackgroundAnimation: { animation: 'Stars' } },
  },
});

const blank = {
  group: 'sticky',
  type: 'BANNERS',
  badgeType: '',
  caption: '',
  machine: undefined,
  url: '',
  action: '',
  actionData: '',
  endsAt: undefined,
};
const promotion = (id: string, title: string, line: string, caption: string, url: string, action: string) => {
  return { ...blank, group: 'hall', id, title, line, caption, url, action };
};

/** The largest jackpot, another machine every day, and the newest, all of those that the player can open. */
function postersFor(player: Player) {
  const open = machines.filter(({ level }) => level <= player.level).map(withJackpot);
  const most = (of: (machine: MachineRow) => number) => open.reduce((best, machine) => (of(machine) > of(best) ? machine : best)).id;
  const hasJackpot = open.some(({ jackpot = 0 }) => jackpot > 0);
  return [
    ...(hasJackpot
      ? [{ ...blank, id: 'jackpot', machine: most(({ jackpot }) => jackpot), title: 'lobby_mega', line: 'lobby_jackpot' }]
      : []),
    { ...blank, id: 'today', machine: machineOfTheDay(player), title: 'lobby_machine_of', line: 'lobby_the_day', endsAt: dayEndsIn() },
    { ...blank, id: 'newest', machine: most(({ id }) => id), title: 'lobby_brand', line: 'lobby_new', badgeType: 'HOT' },
    promotion('classics', 'lobby_good_old', 'lobby_classics', 'lobby_visit', 'Lobby/classics', 'OPEN_CLASSIC_ROOM'),
    promotion('favorites', 'lobby_keep_your', 'lobby_favorites', 'lobby_visit', 'ui/star', 'OPEN_FAVORITES_ARENA'),
    promotion('store', 'lobby_more', 'lobby_coins', 'lobby_to_store', 'ui/coins-4', 'OPEN_BUY_COINS'),
    ...(isOn(player, 'go4It') ? [promotion('cards', 'lobby_a_game_of', 'lobby_cards', 'lobby_visit', 'ui/cards', 'OPEN_GO_4_IT')] : []),
  ];
}

export const lobbyStandIn = standIn(LobbyServer, {
  machines(player, { type }) {
    const listed = [
      ...machines.slice(0, 3),
      ...list(MachineRow)(externalMachines.map(({ icon, ...machine }) => ({ ...machine, iconLong: icon, isSharable: true, isNew: true }))),
      ...machines.slice(3),
      ...classics.map((machine) => ({ ...machine, type: 'classic' })),
      ...(type === 'glimclub' || isOn(player, 'lobbyClubRoom') ? club.map((machine) => ({ ...machine, type: 'glimclub' })) : []),
    ];
    const asSeen = (machine: MachineRow) =>
      mayPlay(player, machine) ? { ...machine, level: Math.min(machine.level, player.level) } : machine;
    return { machines: listed.filter((machine) => !type || machine.type === type).map((machine) => withJackpot(asSeen(machine))) };
  },
  posters: (player) => ({ posters: postersFor(player) }),
});
