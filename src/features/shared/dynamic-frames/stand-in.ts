import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { partyMachines } from '../../events/party/stand-in.ts';
import { type Frame, FramesServer, PlaylistsUpdated } from './server.ts';

/** The latest first. */
export const recentOf = keeps('recentlyPlayed', () => ({ machines: [] as number[] }));

hears(Spun, (player, { machine }) => {
  if (recentOf.peek(player).machines[0] === machine) return;
  const recent = recentOf(player);
  recent.machines = [...new Set([machine, ...recent.machines])].slice(0, 4);
  if (recent.machines.length > 1) tell(player, PlaylistsUpdated, {});
});

const look = (data: object) => [{ name: 'BACKGROUND_FRAME_CONFIG', kind: 'OBJECT', data }] as const;
operators({
  assets: {
    frame_recent: look({ title: 'frame_play_again' }),
    frame_high_roller: look({ light: '#6a3ca8', dark: '#140a30' }),
  },
});

const frameOf = (id: string, machines: readonly number[], more: Partial<Frame>): Frame => ({
  id,
  viewType: 'SCROLLABLE_FRAME',
  backgroundType: 'DYNAMIC_CONTENT',
  assetId: `frame_${id}`,
  clientInfo: { displayExpiration: false },
  elements: machines.map((machine) => ({ contentType: 'MACHINE', contentId: String(machine) })),
  expirationTsMillis: undefined,
  priority: 0,
  hasLongIcons: false,
  typeInfo: undefined,
  sourceType: '',
  ...more,
});

const lounge = frameOf('high_roller', [396, 466, 625, 637], {
  viewType: 'SCROLLABLE_FRAME_JACKPOT',
  priority: 1,
  typeInfo: { jackpotConfigId: 'lounge' },
});

const party = frameOf('mega_pods', partyMachines, { viewType: 'MEGA_PODS', priority: 2, clientInfo: { displayExpiration: true } });

export const framesStandIn = standIn(FramesServer, {
  frames(player) {
    const { machines } = recentOf(player);
    // The hall itself opens at the only machine that somebody has played.
    const recent = machines.length > 1 ? [frameOf('recent', machines, { sourceType: 'RECENTLY_PLAYED' })] : [];
    return {
      frames: [...recent, ...(isOn(player, 'HighRollerJackpot') ? [lounge] : []), ...(isOn(player, 'vuzuRorOvaze') ? [party] : [])],
    };
  },
});
