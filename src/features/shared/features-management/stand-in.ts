import { standIn } from '../../../stand-in/stand-in.ts';
import { serverOf } from './server.ts';

export const lobbyGroupStandIn = standIn(serverOf('lobby'), { features: () => [{ id: 'piggyBankV2' }] });
