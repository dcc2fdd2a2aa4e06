import { feature } from '../../framework/feature.ts';
import { ProgressMap } from '../../machine/api.ts';
import { openProgressMap } from './open.ts';

export default feature({
  game: [
    (host) => void host.on(ProgressMap.open, ({ gameId, map }) => (map === undefined ? undefined : openProgressMap(host, map, gameId))),
  ],
});
