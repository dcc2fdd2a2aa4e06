import { endsIn, list, maybe, must, or, text } from '../../runtime/record.ts';
import { get, server } from '../../runtime/server.ts';

export const PromotionServer = server(
  'stage_data:promotion_service_path',
  { active: get('promotions/active', {}, list({ id: must(text), type: text, endsAt: or(endsIn, Infinity), tooltip: maybe(text) })) },
  'SIMPLE',
);
