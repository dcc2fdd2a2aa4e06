import { anything, type Field, int, list, maybe, num, reader, text } from '../../runtime/record.ts';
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
const told = reader({
  triggerType: text,
  triggerValue: maybe(int),
  featureType: text,
  featureId: maybe(int),
  value: maybe(num),
  // Of one that is written like the triggers of a spin:
  triggerId: int,
  winType: text,
  targetId: int,
  values: list(anything),
});
const configTrigger: Field<ConfigTrigger> = (raw, at) => {
  const { triggerType, triggerId, winType, targetId, values, ...own } = told(raw, at);
  const value = own.value ?? (Number(values[0]) || 0);
  return {
    triggerType,
    triggerValue: own.triggerValue ?? triggerId,
    featureType: own.featureType || winType,
    featureId: own.featureId ?? (targetId || value),
    value,
  };
};
const links = list(configTrigger);
const ofMachine = own('configTriggers', maybe(links));
const ofClient = own('clientConfig', orEmpty({ configTriggers: links }));
/** By themselves, or within what the server has for all of the client. */
export function configTriggersIn({ opening, ...spin }: Spin): readonly ConfigTrigger[] {
  const first = opening ?? spin;
  return ofMachine(first) ?? ofClient(first).configTriggers;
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
