/*
 * Starts the carts in a child host whenever a machine announces them.
 */
import { feature } from '../../../framework/feature.ts';
import { Carts } from '../../../machine/api.ts';
import { reelCarts } from './carts.ts';

export default feature({ game: [(host) => host.on(Carts.opened, (parameters) => reelCarts(host.child(), parameters))] });
