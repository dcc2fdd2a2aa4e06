/*
 * Opens the settings for two stories: one sees a checkbox, the other taps through to the version.
 */
import { stories } from '../../../stand-in/story.ts';
import { Settings } from './api.ts';

export default stories(
  { opens: (host) => host.ask(Settings.open) },
  { guest: { sees: 'CheckBoxDefault' }, about: { taps: ['aboutBtn'], sees: 'versionTxt' } },
);
