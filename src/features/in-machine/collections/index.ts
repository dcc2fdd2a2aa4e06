/*
 * Opens the panel when a machine announces its collections, each time in a child host.
 */
import { feature } from '../../../framework/feature.ts';
import { Collections } from '../../../machine/api.ts';
import { collections } from './collections.ts';

export default feature({ game: [(host) => host.on(Collections.opened, (data) => collections(host.child(), data))] });
