import { feature } from '../../../framework/feature.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped } from '../../../runtime/observable.ts';
import { openBoard, refreshState } from './entrance.ts';
import { challenge, log, userState } from './game.ts';
import { followProgress } from './progress-bar.ts';
import { logo } from './theme.ts';
import { besideTheReels } from './widget.ts';

async function followChallenge(host: Host): Promise<void> {
  log.info('Your feature [SnakesAndLadders] is started successfully!');
  await host.ask(challenge);
  // A new one has other boards.
  mapped(host.get(challenge), (info) => info?.challengeId).watch(host, () => host.start(refreshState));
}

const icon = barIcon({
  icon: 'SNAKES_AND_LADDERS',
  picture: logo,
  caption: 'snl_icon',
  open: (host) => openBoard(host),
  source: userState,
  state: (state) => state && { badge: state.currentMovesCount },
});

/** In machines the bar and the tile look for a new challenge by themselves. */
const refreshInLobby = (host: Host): Promise<unknown> => Promise.all([host.ask(challenge), refreshState(host)]);

export default feature({ always: [followChallenge, icon], lobby: [refreshInLobby], game: [followProgress, besideTheReels] });
