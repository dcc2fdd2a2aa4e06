/*
 * Describes the three favourites' requests and the shape of their answers.
 */
import { flag, int, list } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';

/**
 * Adding or removing the same ids twice ends in the same list, so a repeat does no harm.
 */
const change = (path: string) => post(path, { machineIds: list(int) }, { isSuccess: flag }, { isRepeatable: true });

export const FavoritesServer = server('stage_data:favorites_server_path', {
  list: get('favorites', {}, { machineIds: list(int) }),
  add: change('favorites/add'),
  remove: change('favorites/remove'),
});
