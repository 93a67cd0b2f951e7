import auth from './auth';
import common from './frame';
import preview from './preview';
import ui from './ui';
import pages from './visitors';

/** What the start page and the frame of the app read. */
export default {
  common,
  auth,
  pages,
  preview,
  ui,
};
