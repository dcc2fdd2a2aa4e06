import { feature } from '../../framework/feature.ts';
import { ProgressMap } from '../../machine/api.ts';
import { openTravelMap } from './travel.ts';

export default feature({
  game: [(host) => void host.on(ProgressMap.open, ({ gameId, map }) => (map === undefined ? openTravelMap(host, gameId) : undefined))],
});
