import { art } from '../../../../assets/package.ts';

/** By these names the tab and its introduction ask for what operators deliver for them. */
export default ['clans_tab_card', 'clans_tab_onboarding'].map((tag) => art(tag, {}));
