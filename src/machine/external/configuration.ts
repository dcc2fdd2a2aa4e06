import { flag, num, or, reader, text } from '../../runtime/record.ts';

const fields = reader({
  machineConfigs: { configs: { scaling: { scaleCoefficient: or(num, 1) } } },
  metadata: { staticPreloaderEnabled: flag, preloaderPath: text, cheatsPath: text },
});

/** What the machine's makers say of how the client is to show it. */
export interface MachineConfiguration {
  readonly staticPreloaderEnabled: boolean;
  /** A picture. */
  readonly preloaderPath: string;
  readonly scaleCoefficient: number;
  /** A page for developers. */
  readonly cheatsPath: string;
}

/** From the start record. What it lacks has a default. */
export function machineConfigurationOf(machineConfig: unknown): MachineConfiguration {
  const { machineConfigs, metadata } = fields(machineConfig, 'The configuration of the machine');
  return { ...metadata, scaleCoefficient: machineConfigs.configs.scaling.scaleCoefficient };
}
