import { request, topic } from '../../runtime/bus.ts';

/** Five cards from a harbour tavern: exchange them for a better set, or grab what the set brings. */
export const GoForIt = topic('GO_4_IT', {
  /** Opens the game, in place of one that is open, and answers when it has closed. */
  open: request('OpenGo4It'),
  /** Tells the player in the lobby that cards lie on the table, if there are some. */
  showLobbyIndication: request('ShowGo4ItLobbyIndication'),
});
