import admin from './admin';
import ads from './ads';
import auth from './auth';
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
import preview from './preview';
import scanner from './scanner';
import screens from './screens';
import settings from './settings';
import support from './support';
import ui from './ui';

/** Every catalog of the language, in the order in which the namespaces are registered. */
export default {
  common,
  auth,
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
  admin,
  pages,
  screens,
  scanner,
  preview,
  support,
  ui,
  legal,
};
