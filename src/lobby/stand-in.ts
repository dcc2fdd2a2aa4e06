import { registry } from '../machines/registry.ts';
import { clock } from '../runtime/clock.ts';
import { list } from '../runtime/record.ts';
import { economy } from '../stand-in/economy.ts';
import { operators } from '../stand-in/operators.ts';
import { type Player } from '../stand-in/player.ts';
import { standIn } from '../stand-in/stand-in.ts';
import { LobbyServer, MachineRow } from './server.ts';

/** The largest jackpots, in bets. */
const jackpots: Readonly<Record<string, number>> = {
  454: 1000,
  469: 1000,
  536: 1000,
  585: 1000,
  612: 1000,
  664: 1000,
  696: 1000,
  697: 1000,
  698: 1000,
};
const machines = list(MachineRow)(
  Object.entries(registry).map(([id, { name, level, isLarge }]) => ({
    id,
    name,
    level,
    packages: ['symbols', `themes/${id}`],
    isLarge,
  })),
).sort((a, b) => a.level - b.level);

/** What the lobby says of a machine: NEW_CONTENT, VIP_PREMIUM or REEL_OWNERS, until a time in ms or for ever. */
const badges = [
  { machine_id: 709, badge_type: 'NEW_CONTENT', expiration_ts: 0 },
  { machine_id: 469, badge_type: 'REEL_OWNERS', expiration_ts: 0 },
];
operators({ settings: { BADGES: { badges } } });

const day = 24 * 3_600_000;
/** Another machine every day, one that the player can open, and the newest of all. */
function postersFor({ level }: Player) {
  const open = machines.filter((machine) => machine.level <= level);
  const today = open[Math.floor(clock.now() / day) % open.length]!;
  const newest = open.reduce((newer, machine) => (machine.id > newer.id ? machine : newer));
  const poster = (id: string, machine: number, title: string, line: string, endsAt?: number) => {
    return { id, machine, title, line, endsAt, picture: '', action: '', data: '' };
  };
  return [
    poster('today', today.id, 'lobby_machine_of', 'lobby_the_day', day - (clock.now() % day)),
    poster('newest', newest.id, 'lobby_brand', 'lobby_new'),
  ];
}

export const lobbyStandIn = standIn(LobbyServer, {
  machines({ level }, { type }) {
    const highest = economy.bets.findLast((bet) => bet.level <= level)!.bet;
    const offered = machines.filter((machine) => !type || machine.type === type);
    return { machines: offered.map((machine) => ({ ...machine, jackpot: (jackpots[machine.id] ?? 0) * highest })) };
  },
  posters: (player) => ({ posters: postersFor(player) }),
});
