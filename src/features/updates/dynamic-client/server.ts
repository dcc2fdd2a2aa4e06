import { live } from '../../../runtime/live.ts';
import { list, must, oneOf, type Of, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

const Version = {
  version: must(text),
  releaseType: text,
  minRuntimeVersion: text,
  severity: oneOf('Normal', 'High', 'Critical'),
  forceUpdateFromVersion: text,
  excludedVersions: list(text),
};
const Versions = {
  versions: list(Version),
  /** Whoever plays one of these keeps it. */
  ignoreUpdateVersions: list(text),
};
export type Versions = Of<typeof Versions>;

/** The versions that players can have, as the stage describes them. */
export const VersionServer = server('stage_data:client_versions_server_path', { read: get('prod.json', {}, Versions) }, 'SIMPLE');
export const versions = live(VersionServer.read);
