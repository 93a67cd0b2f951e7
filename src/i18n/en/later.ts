import ads from './ads';
import androidDownload from './android-download';
import beauty from './beauty';
import billing from './billing';
import checkout from './checkout';
import common from './common';
import content from './content';
import feed from './feed';
import interactions from './interactions';
import legal from './legal';
import marketplace from './marketplace';
import messaging from './messaging';
import moderation from './moderation';
import notifications from './notifications';
import pages from './pages';
import scanner from './scanner';
import screens from './screens';
import settings from './settings';
import support from './support';

/** What only screens read: in a browser these texts come with the first screen. */
export default {
  common,
  auth: { androidDownload },
  feed,
  content,
  interactions,
  beauty,
  marketplace,
  messaging,
  moderation,
  notifications,
  settings,
  billing,
  checkout,
  ads,
  pages,
  screens,
  scanner,
  support,
  legal,
};
