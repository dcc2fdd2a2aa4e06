import { int, list, num, text } from '../../runtime/record.ts';
import { own, type Spin } from '../answer.ts';

/** One link of the configuration with which a machine starts: what leads to which feature. */
export interface ConfigTrigger {
  readonly triggerType: string;
  readonly triggerValue: number;
  readonly featureType: string;
  readonly featureId: number;
  readonly value: number;
}
const told = own('configTriggers', list({ triggerType: text, triggerValue: int, featureType: text, featureId: int, value: num }));
export const configTriggersIn = (spin: Spin): readonly ConfigTrigger[] => told(spin.opening ?? spin);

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
