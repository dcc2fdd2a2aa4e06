import { feature } from '../../../framework/feature.ts';
import { lobbyFrame } from './frame.ts';
import { loadState } from './state.ts';
import { inviteToRace, pinnedWidget, showJumps } from './widget.ts';

export default feature({
  always: [(host) => loadState(host), pinnedWidget],
  lobby: [lobbyFrame],
  game: [inviteToRace, showJumps],
});
