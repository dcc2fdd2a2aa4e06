import { gameRoute, isRewardRoute, kindOf, miniGameRoutes, type Spin } from '../answer.ts';
import { featuresOf, type Machine, optionsOf } from '../machine.ts';
import { usesMachineService } from './shapes.ts';

const isGame = (route: string) => /^miniGame(\/|$)/.test(route);

/** The games that the machine's features know by a name. */
function gamesOf(machine: Machine): string[] {
  const games = featuresOf(machine).flatMap(({ brings }) => (brings?.miniGame ? gameRoute(brings.miniGame) : []));
  return [...new Set([...games, ...(machine.bonusGame ? [gameRoute(machine.bonusGame)] : [])])];
}

/**
 * What the server's word for the way on means to this machine. `usual`: what the rest of a legacy answer says. Most of these
 * name no way; where one does, the server may understand no other word.
 */
export function wayOnIn(named: string, machine: Machine, usual?: string): Omit<Spin['route'], 'current'> {
  const next = meantBy(named || usual!, machine, usual);
  return { next, ...gameMeant(next, machine), ...(named && named !== next && { path: named }) };
}

function meantBy(named: string, machine: Machine, usual: string | undefined): string {
  // Where the coin grab is all the respins that a machine has, the server may simply call it that.
  const isCoinGrab = usesMachineService(machine.id) && !machine.hasOtherRespins && optionsOf(machine, 'coinGrab').length > 0;
  if (named === 'reSpin') return isCoinGrab ? 'coinGrab' : named;
  if (isRewardRoute(named) || gamesOf(machine).includes(named)) return named;
  if (usual && kindOf(named) === 'bonus' && (isGame(named) ? kindOf(usual) === 'bonus' : usual !== 'spin')) return usual;
  const isOwn = !isGame(named) && (kindOf(named) === 'bonus' || (kindOf(named) === 'respin' && named !== 'coinGrab'));
  return isOwn && machine.ownRespins ? machine.ownRespins : named;
}

/** Where the server's name for the next game says nothing to any feature, it is the one with a name of its own, or the only one there is. */
function gameMeant(next: string, machine: Machine): { game?: string } {
  if (!isGame(next) || gamesOf(machine).includes(next)) return {};
  const games = featuresOf(machine).flatMap(({ brings }) => (brings?.miniGame ? gameRoute(brings.miniGame) : []));
  const others = games.filter((game) => !miniGameRoutes.includes(game));
  const [only, ...more] = new Set(others.length ? others : games);
  return only && !more.length ? { game: only } : {};
}
