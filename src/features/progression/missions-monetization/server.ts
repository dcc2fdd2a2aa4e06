import { endsIn, int, list, must, oneOf, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';

const Item = {
  id: must(text),
  /** The dynamic asset with its texts and pictures. */
  assetId: must(text),
  /** The in-app message that makes the offer. */
  inAppId: must(text),
  expirationTime: endsIn,
};

export const MissionsMonetizationServer = server('stage_data:missions_monetization_service_path', {
  items: get('missions-monetization/items', { placementId: int }, { items: list(Item) }),
  /** The player has checked it, or its time is up. */
  processed: post(
    'missions-monetization/items/{id}/processed',
    { id: must(text), activationType: oneOf('UserAction', 'Auto') },
    {},
    { isRepeatable: true },
  ),
});
/** Something was bought, or the operators have changed them. */
export const MissionsMonetizationChanged = message('missions-monetization.changed', { items: list(Item) });
