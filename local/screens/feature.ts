import { listStories } from './workbench/list.ts';

/** The workbench: `/?screen=feature` lists the stories of all features, `&story=offers/piggy-bank/shelf` tells one. */
const story = new URLSearchParams(location.search).get('story');
if (story) await (await import('./workbench/tell.ts')).tellStory(story);
else await listStories();
