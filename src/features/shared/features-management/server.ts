import { Category, logger } from '../../../runtime/log.ts';
import type { Field } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

const log = logger('FeaturesDtoValidator', Category.API);

function refuse(record: unknown): [] {
  log.error(`Failed to validate dto: ${JSON.stringify(record ?? null)}`);
  return [];
}

/** One without an id is left out; the others are of use all the same. */
const Features: Field<{ id: string }[]> = (raw) =>
  Array.isArray(raw)
    ? raw.flatMap((one: { id?: unknown } | null) => (typeof one?.id === 'string' && one.id ? { id: one.id } : refuse(one)))
    : refuse(raw);

/** Each group has an address of its own. */
export const serverOf = (group: string) =>
  server(
    'stage_data:features_management_service_path',
    { features: get(`groups/${encodeURIComponent(group)}/features`, {}, Features, { isForm: true }) },
    'SIMPLE',
  );
