import { event, topic } from '../../../runtime/bus.ts';

/** By this name partners are found and invited, and the server lists its seasons. */
export const playTogetherName = 'PlayTogether';

/** A season of safes, each of which two friends bust together. */
export const PlayTogether = topic('GB.PlayTogether', { open: event('OpenPlayTogether') });
