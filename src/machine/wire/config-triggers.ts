import { int, list, maybe, num, text } from '../../runtime/record.ts';
import { own, type Spin } from '../answer.ts';
import { orEmpty } from './forms.ts';

/** One link of the configuration with which a machine starts: what leads to which feature. */
export interface ConfigTrigger {
  readonly triggerType: string;
  readonly triggerValue: number;
  readonly featureType: string;
  readonly featureId: number;
  readonly value: number;
}
const links = list({ triggerType: text, triggerValue: int, featureType: text, featureId: int, value: num });
const told = own('configTriggers', maybe(links));
const ofClient = own('clientConfig', orEmpty({ configTriggers: links }));
/** By themselves, or within what the server has for all of the client. */
export function configTriggersIn({ opening, ...spin }: Spin): readonly ConfigTrigger[] {
  const first = opening ?? spin;
  return told(first) ?? ofClient(first).configTriggers;
}

/** The multipliers behind the checkpoint to which this trigger leads. */
export function multipliersBehind(links: readonly ConfigTrigger[], triggerType: string, triggerValue: number): ConfigTrigger[] {
  const ledTo = (type: string, value: number, featureType: string) =>
    links.filter((each) => each.triggerType === type && each.triggerValue === value && each.featureType === featureType);
  return ledTo(triggerType, triggerValue, 'CHECKPOINT').flatMap(({ featureId }) => ledTo('CHECKPOINT', featureId, 'MULTIPLIER'));
}

/** For whoever writes such a configuration. */
export const link = (triggerType: string, triggerValue: number, featureType: string, featureId: number, value = 0): ConfigTrigger => ({
  triggerType,
  triggerValue,
  featureType,
  featureId,
  value,
});
