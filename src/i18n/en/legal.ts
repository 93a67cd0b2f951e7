import type fr from '../fr/legal';

export default {
  privacyPolicy: {
    title: 'Privacy Policy',
    lastUpdated: 'Last updated: 25 December 2026',
    intro:
      '{{brandName}} sometimes asks you for personal things: your address, photos, how your skin is doing. This page explains what we keep, why, who else sees it and how you stay in control. It applies to the {{brandName}} app and website.',
    sections: {
      whoWeAre: {
        title: 'Who we are',
        body: '{{brandName}} publishes the app and is responsible for your personal data. For any question, use the contact at the bottom of this page.',
      },
      dataWeCollect: {
        title: 'The data we collect',
        body: [
          'This is what we keep when you use the app:',
          '• To sign you in: your email address, your password as a hash only (we cannot read it) and, if you give it, your phone number.',
          '• Your profile: what you fill in, such as your name, your city or your photos.',
          '• Your beauty profile, if you fill it in: skin type, preferences, allergies and whatever you choose to add.',
          '• What you share: posts, comments, reactions, reviews, photos and videos, and your messages, which only the members of a conversation see.',
          '• Your purchases: cart, orders, contacts with shops, promo codes and paid subscriptions.',
          '• Identity verification documents (ID document, selfie), if you request the Verified badge for your account or a Page. They are used only for that check and are never sent to an AI service.',
          '• The photos you send to the scanner to have a product or your skin analysed, and your conversations with the beauty assistant.',
          '• Technical data: device type, app version, whether you use the website or the app and on which type of phone, with the date of your last visit, the identifier that lets us send you notifications, and aggregated usage figures.',
          'Each feature asks only for what it needs.',
        ].join('\n\n'),
      },
      howWeUseIt: {
        title: 'What we do with it',
        body: 'Your data runs your account and the app, and helps us recommend posts, products and people. We use it to collect Mobile Money payments for what is paid in the app, to protect the community from fraud and fake accounts, to moderate content and to meet our legal obligations.',
      },
      sharing: {
        title: 'Who else sees it',
        body: 'We never sell your data. It goes only to those who help us run the service: the host of the database and files; the service that sends SMS and emails (confirmation, account recovery, gifts, and announcements unless you unsubscribed); and, if you have your identity verified, the verification provider. Some features use an AI model run by a provider: it receives the photos of products and of your skin that you have analysed, your questions to the beauty assistant with the result they are about, and images to be moderated. It never receives your identity documents. Each provider sees only what its task needs.',
      },
      retention: {
        title: 'How long we keep it',
        body: "We keep your data while your account exists. If you ask to delete it, you have 30 days to change your mind. After that, your email address and phone number leave the account: only an irreversible fingerprint remains, to stop them being reused for a new account. Your profile becomes anonymous; your beauty profile, profile and cover photos and registered devices are erased, and your posts can no longer be reached. These stay, shown as from a deleted account: your reviews, your comments and reactions on other people's content, the messages you sent, with their photos, and the orders that shops received. You can ask for a complete manual deletion through the contact below.",
      },
      yourRights: {
        title: 'Your rights',
        body: 'You can view and correct your profile, get a copy of your data (Settings > My data) and request the deletion of your account from the settings. You can also object to a use of your data or withdraw a consent.',
      },
      security: {
        title: 'How we protect it',
        body: "The database itself enforces the access rules: nobody, our own staff included, reads an account's data without an explicit, logged authorisation. Traffic between the app and our servers is encrypted, and we audit all of it regularly.",
      },
      minors: {
        title: 'Minors',
        body: '{{brandName}} is for people aged 18 and over. We are strengthening the age checks at sign-up.',
      },
      payments: {
        title: 'Payments',
        body: 'You reserve products in the app and pay the shop on delivery. Paid in the app, by Mobile Money: subscriptions, Scanner credits, single scans and questions to the beauty assistant. We never store your Mobile Money number in full. Card payment is coming soon.',
      },
      cookies: {
        title: 'Trackers',
        body: 'We store on your device only what the app needs to work: your session and your display preferences. No outside advertising trackers.',
      },
      changes: {
        title: 'Changes to this policy',
        body: 'This policy may change with new features or legal requirements. The date at the top shows the last update, and we announce important changes in the app.',
      },
    },
    contactTitle: 'A question about your data or this policy?',
  },
} satisfies typeof fr;
