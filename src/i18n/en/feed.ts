import type fr from '../fr/feed';

export default {
  main: {
    title: '{{brandName}}',
    home: 'Home',
    publish: 'Post',
    messages: 'Messages',
    messagesUnread: 'Messages, new messages',
    profile: 'Profile',
    pages: 'Page',
    scan: 'Scan',
    signOut: 'Sign out',
    notifications: 'Notifications',
    empty: 'No posts yet — be the first.',
    unknownAuthor: 'User',
    suspendedAuthorWarning: 'This account or Page is currently suspended',
    imageAccessibilityLabel: 'Image attached to the post',
    repostedBy: '{{name}} shared this',
    newPostsAvailable: 'Reload...',
  },
  homeTour: {
    scan: {
      title: 'Scan',
      body: 'Analyse your skin or check whether a product is counterfeit.',
      highlight: "Don't apply any product without knowing your skin's issues!",
    },
    publish: {
      title: 'Post',
      body: 'Share a photo, a review or a question.',
      highlight: 'Even a quick hello! A post introducing yourself!',
    },
  },
} satisfies typeof fr;
