import { kit } from './gallery/kit.ts';
import { openPage } from './gallery/page.ts';

/** The look kit and the feature toolkit: `/?screen=kit`, or one of its buttons pressed already with `&show=MISSIONS`. */
await openPage((session) => kit(session, new URLSearchParams(location.search).get('show')));
