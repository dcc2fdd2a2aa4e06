import { byKey, flag, int, list, num, or } from '../../runtime/record.ts';
import { get, server } from '../../runtime/server.ts';

/** What the game itself knows of the player's standing in the programme. */
export const LoyaltyServer = server('stage_data:loyalty_service_path', {
  status: get(
    'loyalty/status',
    {},
    {
      statusId: or(int, 1),
      statusPoints: num,
      isMaintenance: flag,
      /** What each benefit is worth in the tiers, from the lowest: 0.25 is a quarter more. */
      benefits: byKey(list(num)),
    },
  ),
});
