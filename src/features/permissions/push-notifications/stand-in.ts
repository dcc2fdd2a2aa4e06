import { segments } from '../../../runtime/server/flags.ts';
import { onlyFor } from '../../../stand-in/flags.ts';
import { operators } from '../../../stand-in/operators.ts';

operators({
  on: [segments.PUSH_ENABLE],
  config: { local_notifications: { is_supported: true }, push_notifications: { appboy_sdk_key: 'harbour-campaigns' } },
});
onlyFor(segments.PUSH_ENABLE, (player) => player.level > 4);
