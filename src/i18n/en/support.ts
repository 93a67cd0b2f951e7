import type fr from '../fr/support';

export default {
  home: {
    title: 'Customer support',
  },
  contentRules: {
    title: 'Posting rules',
    link: {
      title: 'What you can sell and post',
      subtitle: 'Read this so your content isn’t removed.',
    },
  },
} satisfies typeof fr;
