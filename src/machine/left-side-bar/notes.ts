import { flag } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';

/** Those who know the bar are told about the panel that takes its place. */
export const SideBarNotes = saved({ HasSeenLeftSideBar: flag });
