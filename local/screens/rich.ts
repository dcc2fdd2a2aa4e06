import { IGameSession } from '../../src/net/session.ts';
import { steer } from '../server/control.ts';
import { playAsOwnGuest, playerOf, startGame } from './workbench/start.ts';

/** The whole game for a rich player, to whom every machine and feature is open: `/?screen=rich`. Each tab is another player. */
playAsOwnGuest();
await startGame(async (session) => session.get(IGameSession).isNew && steer('').makeRich(playerOf(session)));
