/*
 * Puts the missions panel into the hall while missionsItems holds at least one. The count is
 * mapped to a yes or no, so going from two missions to three leaves the panel standing and
 * hallPanel updates its own rows.
 */
import { feature } from '../../../framework/feature.ts';
import { hallItem } from '../../../lobby/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { missionsItems } from './api.ts';
import { hallPanel } from './center.ts';

/** It takes no room while there is nothing to do. */
export const panelWhileThereAreAny = (host: Host): void =>
  stateSwitch(
    host,
    mapped(host.get(missionsItems), (items) => items.length > 0),
    (me, areThere) => areThere && hallItem({ id: 'missionsCenter', kind: 'MissionsCenter', appendAtEnd: true, show: hallPanel })(me),
  );

export default feature({ always: [panelWhileThereAreAny] });
