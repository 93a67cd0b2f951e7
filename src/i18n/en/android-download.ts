import type fr from '../fr/android-download';

/** For the page that offers the Android app. */
export default {
  metaTitle: 'Download {{brandName}} for Android',
  metaDescription:
    'Install {{brandName}} on your Android phone and check your beauty products before you apply them.',
  badge: 'Android app',
  title: 'Download *{{brandName}}*',
  intro: 'Scan a product, understand your skin and find verified shops, even on a slow connection.',
  button: 'Tap to download',
  signedNote: 'File orvelle.apk, signed by {{brandName}}.',
  chips: {
    free: 'Free',
    noStore: 'No app store needed',
    android: 'Android 7 or newer',
  },
  phone: {
    scanTitle: 'Scanner',
    scanProduct: 'Moisturising cream',
    scanVerdict: 'Genuine',
    scanConfidence: 'High confidence',
    scanCheck1: 'Packaging matches',
    scanCheck2: 'Label matches',
    skinTitle: 'Skin analysis',
    skinScore: 'Balanced skin',
    skinItem1: 'Hydration',
    skinItem2: 'Radiance',
    skinItem3: 'Sensitivity',
    feedTitle: 'Community',
    feedPost: 'My three-step morning routine',
  },
  floatScan: 'Product checked',
  floatSkin: 'Skin analysed',
  featuresTitle: 'Everything for *your skin*',
  featuresSub: 'One app to check, understand and share.',
  features: {
    scan: {
      title: 'Check your products',
      body: 'Photograph the packaging and spot counterfeits before you apply them.',
    },
    skin: {
      title: 'Understand your skin',
      body: 'One photo is enough to learn what your skin needs.',
    },
    shops: {
      title: 'Buy with confidence',
      body: 'Find verified shops and pay on delivery.',
    },
    community: {
      title: 'Share your tips',
      body: 'Ask your questions and chat with the community.',
    },
  },
  stepsTitle: 'Install in *4 steps*',
  stepsSub:
    'Your phone will show a few messages: that’s normal for an app installed outside the store.',
  steps: {
    '1': {
      title: 'Download the file',
      body: 'Tap the button, then confirm the download.',
      screenText: 'Download orvelle.apk?',
      cancel: 'Cancel',
      ok: 'Download',
    },
    '2': {
      title: 'Allow the installation',
      body: 'Open the file. If your phone asks, allow your browser to install apps.',
      screenHeader: 'Install unknown apps',
      screenApp: 'Browser',
      screenToggle: 'Allow from this source',
    },
    '3': {
      title: 'Check the security message',
      body: 'If a warning appears, open the details, check that the app really is {{brandName}}, then install it.',
      screenHeader: 'Phone security',
      screenTitle: 'Unknown app',
      screenText: 'This app doesn’t come from the store.',
      screenText2: 'Install it only if you trust its source.',
      more: 'More details',
      install: 'Install anyway',
      ok: 'OK',
    },
    '4': {
      title: 'Install and open',
      body: 'Tap Install, then open the app.',
      screenQuestion: 'Install this app?',
      cancel: 'Cancel',
      install: 'Install',
    },
  },
  infoTitle: 'Good to know',
  info: {
    updates: {
      title: 'Updates',
      body: 'The app tells you when a new version is available.',
    },
    safety: {
      title: 'Safety',
      body: 'Download the app only from our website.',
    },
    iphone: {
      title: 'iPhone',
      body: 'On iPhone, use {{brandName}} in your browser.',
    },
  },
  faqTitle: 'Frequently asked *questions*',
  faq: {
    '1': {
      q: 'Why does my phone show a warning?',
      a: 'Android warns about any app installed outside the store. Just check that you downloaded it from our website.',
    },
    '2': {
      q: 'Is it free?',
      a: 'Yes, downloading the app and creating your account are free.',
    },
    '3': {
      q: 'Will it work on my phone?',
      a: 'You need Android 7 or newer.',
    },
    '4': {
      q: 'How do I update the app?',
      a: 'Download the new version and install it over the old one: your account stays in place.',
    },
    '5': {
      q: 'I can’t find the file. What should I do?',
      a: 'Open your phone’s Downloads folder and tap orvelle.apk.',
    },
  },
  ctaTitle: '*Protect your skin* starting today',
  openSite: 'Open the website',
  privacy: 'Privacy policy',
  rights: 'All rights reserved.',
  noAndroidHint: 'This page is for Android phones.',
  goToSite: 'Continue to the website',
} satisfies typeof fr;
