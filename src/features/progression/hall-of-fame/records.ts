import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import type { AllTimeRecord } from './model.ts';
import { recordIcons } from './theme.ts';

/** What a record is of. Nothing where neither the server nor this client can say it. */
export const recordText = (host: Host, { type, description }: AllTimeRecord): string | undefined =>
  description ? words(host, description) : recordIcons[type] && words(host, `hallOfFame_record_${type}`);
