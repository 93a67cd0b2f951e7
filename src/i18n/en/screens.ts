/*
 * Maps screen identifiers to the English title and description of each screen, from profile, Page,
 * catalog and messaging screens through payments and advertising to the admin area. Almost every
 * entry is just that pair of strings; SCREEN-178, the admin dashboard, also carries the wording of
 * its cards, legends, queues and sample rows. A caller looks up an entry by identifier and fills
 * in placeholders such as brandName. The identifiers are the stable link, because titles repeat:
 * "Posts" belongs to both SCREEN-056 and SCREEN-113. The type imported from the French module sets
 * the shape that this object must match.
 */
import type fr from '../fr/screens';

/**
 * The identifiers need quotes because of their hyphen, and their numbering has gaps, so look
 * entries up by key and never by position. In SCREEN-178 units live in the text, so values arrive
 * as bare numbers: percent 75 gives "75% of cases resolved this week". The growth trend writes its
 * own plus sign, so 12 gives "+12% vs last year", whereas the kpis trend has none and shows a sign
 * just when the value brings one. The weekdays run Monday to Sunday and repeat T and S, so
 * position alone tells those days apart and the letters can't serve as unique keys.
 */
export default {
  'SCREEN-040': {
    title: 'Beauty profile',
    description: 'Your skin type, hair and preferences, for advice that suits you.',
  },
  'SCREEN-043': {
    title: 'Saved items',
    description: 'Find the posts and products you set aside.',
  },
  'SCREEN-044': {
    title: 'Collections',
    description: 'Organise your saved items into themed collections.',
  },
  'SCREEN-046': {
    title: 'Muted accounts',
    description: 'Muted accounts no longer appear in your feed, without being blocked.',
  },
  'SCREEN-047': {
    title: 'My routines',
    description: 'Your morning and evening beauty routines, step by step.',
  },
  'SCREEN-048': {
    title: 'My reviews',
    description: 'The product reviews you have published.',
  },
  'SCREEN-049': {
    title: 'My insights',
    description: 'Reach and engagement of your recent posts.',
  },
  'SCREEN-050': {
    title: 'Switch profile',
    description: 'Choose to post as yourself or as one of your Pages.',
  },
  'SCREEN-052': {
    title: 'Which category?',
    description: 'Choose the category that best describes your Page.',
  },
  'SCREEN-054': {
    title: 'Your Page is ready',
    description: 'Your Page is online: complete it and share it.',
  },
  'SCREEN-055': {
    title: 'Page',
    description: "This Page's introduction, posts, and catalog.",
  },
  'SCREEN-056': {
    title: 'Posts',
    description: 'All posts from this Page.',
  },
  'SCREEN-057': {
    title: 'Catalog',
    description: 'Products published by this Page.',
  },
  'SCREEN-058': {
    title: 'Reviews',
    description: 'Reviews left by the community on this Page.',
  },
  'SCREEN-059': {
    title: 'About',
    description: 'Description, contact details, and hours for the Page.',
  },
  'SCREEN-060': {
    title: 'Manage Page',
    description: "All your Page's settings and tools in one place.",
  },
  'SCREEN-061': {
    title: 'Edit information',
    description: "Edit the Page's name, description, and contact details.",
  },
  'SCREEN-062': {
    title: 'Opening hours',
    description: 'Set the days and hours your shop is open.',
  },
  'SCREEN-063': {
    title: 'Location',
    description: "The Page's address and position on the map.",
  },
  'SCREEN-064': {
    title: 'Members',
    description: 'The people who manage this Page with you.',
  },
  'SCREEN-065': {
    title: 'Invite a member',
    description: 'Invite someone you trust to manage the Page.',
  },
  'SCREEN-066': {
    title: 'Member role',
    description: "Change this member's role or remove them from the Page.",
  },
  'SCREEN-067': {
    title: 'Page insights',
    description: 'Reach, engagement, and follower growth.',
  },
  'SCREEN-068': {
    title: 'Transfer ownership',
    description: "Designate another member as the Page's owner.",
  },
  'SCREEN-069': {
    title: 'Page settings',
    description: 'Visibility, messaging, and preferences for the Page.',
  },
  'SCREEN-070': {
    title: 'Delete Page',
    description: 'This action is irreversible once confirmed.',
  },
  'SCREEN-071': {
    title: 'Why get verified?',
    description:
      'Verification builds trust with your community: badge, catalog fully visible without an account, public indexing.',
  },
  'SCREEN-072': {
    title: 'Verification level',
    description: 'Choose the verification level that suits your Page.',
  },
  'SCREEN-073': {
    title: 'Identity document',
    description: 'Photograph your identity document, flat and readable.',
  },
  'SCREEN-074': {
    title: 'Photo check',
    description: 'Check that your photo is sharp before sending it.',
  },
  'SCREEN-075': {
    title: 'Verification selfie',
    description: 'Take a selfie to confirm the document is yours.',
  },
  'SCREEN-076': {
    title: 'Proof of business',
    description: "Add a document that proves your Page's business.",
  },
  'SCREEN-077': {
    title: 'Summary',
    description: 'Review your verification request before sending it.',
  },
  'SCREEN-079': {
    title: 'Verification approved',
    description: 'Your Page is verified: its badge is now visible.',
  },
  'SCREEN-080': {
    title: 'Verification refused',
    description: 'See the reason for the refusal and prepare a new request.',
  },
  'SCREEN-083': {
    title: 'Ingredient',
    description: 'What this ingredient does and the precautions to know.',
  },
  'SCREEN-084': {
    title: 'Products containing this ingredient',
    description: 'All catalog products that contain this ingredient.',
  },
  'SCREEN-085': {
    title: 'New product',
    description: "Add a product to your shop's catalog.",
  },
  'SCREEN-086': {
    title: 'Product composition',
    description: 'The list of ingredients declared for this product.',
  },
  'SCREEN-087': {
    title: 'Scan a barcode',
    description: 'Automatically find a product from its barcode.',
  },
  'SCREEN-088': {
    title: 'Photograph the label',
    description: 'Automatic recognition of the ingredient list.',
  },
  'SCREEN-089': {
    title: 'Analysis result',
    description: 'The safety status calculated from the declared ingredients.',
  },
  'SCREEN-092': {
    title: 'Routines',
    description: 'All your beauty routines, morning and evening.',
  },
  'SCREEN-093': {
    title: 'Edit routine',
    description: 'Add, remove, or reorder the steps in your routine.',
  },
  'SCREEN-094': {
    title: 'Routine',
    description: 'The steps of this routine, product by product.',
  },
  'SCREEN-095': {
    title: 'Tutorials',
    description: 'Beauty tutorials shared by the community.',
  },
  'SCREEN-096': {
    title: 'Tutorial',
    description: 'The detailed steps of this tutorial.',
  },
  'SCREEN-097': {
    title: 'Before / After',
    description: 'How this routine or product performed over time.',
  },
  'SCREEN-098': {
    title: 'Recommendations',
    description: 'Products selected for your beauty profile.',
  },
  'SCREEN-099': {
    title: 'Marketplace',
    description: 'Featured categories, shops, and products.',
  },
  'SCREEN-100': {
    title: 'Category',
    description: 'All products in this category.',
  },
  'SCREEN-101': {
    title: 'Filters',
    description: 'Price, category, safety status, and location.',
  },
  'SCREEN-102': {
    title: 'Shops',
    description: 'All shops and brands on {{brandName}}.',
  },
  'SCREEN-103': {
    title: 'Shops nearby',
    description: 'The shops closest to you.',
  },
  'SCREEN-104': {
    title: 'Shop map',
    description: 'Find shops around you.',
  },
  'SCREEN-105': {
    title: 'Shop',
    description: "This shop's products and information.",
  },
  'SCREEN-107': {
    title: 'Watch out for scams',
    description:
      'Never pay a deposit outside the platform, and be wary of prices that seem too good to be true.',
  },
  'SCREEN-108': {
    title: 'Professionals nearby',
    description: 'Hairdressers, estheticians, and salons close to you.',
  },
  'SCREEN-109': {
    title: 'Search',
    description: 'Search for an account, a product, a post, or an ingredient.',
  },
  'SCREEN-110': {
    title: 'Results',
    description: 'Everything that matches your search.',
  },
  'SCREEN-111': {
    title: 'Accounts and Pages',
    description: 'Accounts and Pages that match your search.',
  },
  'SCREEN-112': {
    title: 'Products',
    description: 'Products that match your search.',
  },
  'SCREEN-113': {
    title: 'Posts',
    description: 'Posts that match your search.',
  },
  'SCREEN-114': {
    title: 'Ingredients',
    description: 'Ingredients that match your search.',
  },
  'SCREEN-115': {
    title: 'Search history',
    description: 'Your recent searches.',
  },
  'SCREEN-116': {
    title: 'Trending',
    description: "What's buzzing in the community right now.",
  },
  'SCREEN-119': {
    title: 'New conversation',
    description: 'Choose who you want to write to.',
  },
  'SCREEN-120': {
    title: 'Message requests',
    description: 'People who would like to chat with you.',
  },
  'SCREEN-121': {
    title: 'Message request',
    description: 'Accept or decline this conversation request.',
  },
  'SCREEN-122': {
    title: 'Info',
    description: 'Participants, notifications, and options for this conversation.',
  },
  'SCREEN-123': {
    title: 'Create a group',
    description: 'Start a conversation with several people.',
  },
  'SCREEN-124': {
    title: 'Page messages',
    description: "Your customers' conversations with your Page.",
  },
  'SCREEN-125': {
    title: 'Attachments',
    description: 'Photos and files shared in this conversation.',
  },
  'SCREEN-126': {
    title: 'Send a product',
    description: 'Choose a product from your catalog to share in the conversation.',
  },
  'SCREEN-128': {
    title: 'Notification preferences',
    description: 'Choose which notifications you want to receive.',
  },
  'SCREEN-129': {
    title: 'Settings',
    description: 'Your account, privacy, and preferences.',
  },
  'SCREEN-130': {
    title: 'Account and security',
    description: 'Your email, phone number, password, and devices.',
  },
  'SCREEN-131': {
    title: 'Active sessions',
    description: 'Devices currently signed in to your account.',
  },
  'SCREEN-132': {
    title: 'Privacy',
    description: 'Decide who can see your profile and write to you.',
  },
  'SCREEN-133': {
    title: 'Language',
    description: "Choose the app's language.",
  },
  'SCREEN-134': {
    title: 'Theme',
    description: 'Choose the light or dark appearance, or follow your phone.',
  },
  'SCREEN-135': {
    title: 'Data saver',
    description: 'Reduce image quality and disable video autoplay.',
  },
  'SCREEN-136': {
    title: 'Storage and cache',
    description: 'Space used by the app on your device.',
  },
  'SCREEN-137': {
    title: 'My data',
    description: "View and download your account's data.",
  },
  'SCREEN-138': {
    title: 'Delete my account',
    description: 'Request the deletion of your account and your data.',
  },
  'SCREEN-139': {
    title: 'Help and support',
    description: 'Find an answer or write to the team.',
  },
  'SCREEN-140': {
    title: 'About',
    description: "The app's version and legal information.",
  },
  'SCREEN-141': {
    title: 'Plans',
    description: 'Compare {{brandName}} plans and their benefits.',
  },
  'SCREEN-142': {
    title: 'Plan',
    description: "Details of this plan's benefits and price.",
  },
  'SCREEN-143': {
    title: 'Verification badge',
    description: 'What the badge means and how to earn it.',
  },
  'SCREEN-144': {
    title: 'Payment method',
    description: 'Choose how you want to pay for your plan.',
  },
  'SCREEN-145': {
    title: 'Mobile Money',
    description: "Pay with your phone's Mobile Money account.",
  },
  'SCREEN-146': {
    title: 'Awaiting confirmation',
    description: 'Approve the payment on your phone to continue.',
  },
  'SCREEN-147': {
    title: 'Payment confirmed',
    description: 'Your payment has been received.',
  },
  'SCREEN-148': {
    title: 'Payment failed',
    description: 'The payment could not be confirmed. Try again.',
  },
  'SCREEN-149': {
    title: 'My subscription',
    description: 'Your current plan and its renewal date.',
  },
  'SCREEN-150': {
    title: 'Invoices',
    description: 'Your {{brandName}} invoice history.',
  },
  'SCREEN-151': {
    title: 'Invoice',
    description: 'Details of this invoice and the option to download it.',
  },
  'SCREEN-152': {
    title: 'Ad wallet',
    description: 'Balance available for your ad campaigns.',
  },
  'SCREEN-153': {
    title: 'Top up',
    description: 'Add funds to your ad wallet via Mobile Money.',
  },
  'SCREEN-154': {
    title: 'Cancel subscription',
    description: "Stop your plan's renewal whenever you want.",
  },
  'SCREEN-155': {
    title: 'Ads',
    description: "Manage this Page's ad campaigns.",
  },
  'SCREEN-156': {
    title: 'Campaign objective',
    description: 'Awareness, traffic, or conversion — choose your objective.',
  },
  'SCREEN-157': {
    title: 'Ad creative',
    description: 'Choose the visual and text for your ad.',
  },
  'SCREEN-158': {
    title: 'Targeting',
    description: "Define your campaign's audience.",
  },
  'SCREEN-159': {
    title: 'Budget',
    description: "Set your campaign's daily or total budget.",
  },
  'SCREEN-160': {
    title: 'Preview',
    description: 'Check your campaign before submitting it for review.',
  },
  'SCREEN-161': {
    title: 'Campaign submitted',
    description: 'Your campaign is under review before it goes live.',
  },
  'SCREEN-162': {
    title: 'Campaign rejected',
    description: 'Review the reason for rejection and fix your campaign.',
  },
  'SCREEN-163': {
    title: 'Campaigns',
    description: 'All ad campaigns for this Page.',
  },
  'SCREEN-164': {
    title: 'Campaign insights',
    description: 'Impressions, clicks, and cost for this campaign.',
  },
  'SCREEN-165': {
    title: 'Boost post',
    description: "Increase this post's reach with an ad budget.",
  },
  'SCREEN-166': {
    title: 'Reach estimate',
    description: 'Number of people your campaign could potentially reach.',
  },
  'SCREEN-167': {
    title: 'Ad billing',
    description: "This Page's ad spending history.",
  },
  'SCREEN-168': {
    title: 'Ad policies',
    description: 'The rules to follow when advertising on {{brandName}}.',
  },
  'SCREEN-170': {
    title: 'Add details to your report',
    description: 'Add a comment to help the moderation team (optional).',
  },
  'SCREEN-171': {
    title: 'Report submitted',
    description: 'Thank you — the moderation team will review it.',
  },
  'SCREEN-174': {
    title: 'Appeal submitted',
    description: 'The team will review the decision and reply to you.',
  },
  'SCREEN-175': {
    title: 'Appeal result',
    description: 'The decision made after reviewing your appeal.',
  },
  'SCREEN-177': {
    title: 'Admin login',
    description: 'Strong authentication for access to the admin area.',
  },
  'SCREEN-178': {
    title: 'Dashboard',
    description: "Overview of the platform's activity.",
    breadcrumb: 'Administration',
    greeting: 'Hello, {{name}}',
    exportButton: 'Export',
    notice: {
      text: 'Some figures are real: accounts, verified Pages, cases, appeals, verifications and queues. The other cards (activity, growth, roles, report breakdown, deadlines) remain examples until the server provides their statistics.',
      dismissLabel: 'Hide this message',
    },
    profile: {
      name: 'Mariam K.',
      role: 'Moderation · Security',
      phoneLabel: 'Phone',
      phoneValue: '+242 06 ••• •• 12',
      emailLabel: 'Email',
      emailValue: 'team@example.com',
      memberSinceLabel: 'Member since',
      memberSinceValue: '12 January 2026',
    },
    reports: {
      title: 'Moderation queue',
      subtitle: 'Cases opened this week',
      legend: {
        open: 'Open',
        resolved: 'Resolved',
        escalated: 'Escalated',
        dismissed: 'Dismissed',
      },
      avgResolution: 'Average resolution time: {{value}} h',
      accessibilityLabel: '{{percent}}% of cases resolved this week',
    },
    appeals: {
      title: 'Appeals',
      subtitle: 'This week',
      total: 'Total',
      pending: 'Pending',
      accepted: 'Accepted',
      rejected: 'Rejected',
      avgDelay: 'Average delay',
      avgDelayValue: '{{value}} d',
      resolutionRate: 'Settlement rate',
    },
    today: {
      title: 'Today',
      resolutionRate: 'Resolution rate',
      openLabel: 'Open',
      resolvedLabel: 'Resolved',
      cta: 'Open the moderation queue',
      accessibilityLabel: '{{percent}}% resolution rate today',
    },
    todayPriority: {
      title: 'Breakdown by priority',
      subtitle: 'Cases opened today',
    },
    kpis: {
      accounts: 'Total accounts',
      verifiedPages: 'Verified Pages',
      openReports: 'Open reports',
      pendingAppeals: 'Pending appeals',
      trend: '{{value}}% vs last week',
    },
    weeklyActivity: {
      title: "This week's activity",
      total: '{{value}} events this week',
      legend: {
        posts: 'Posts',
        reports: 'Reports',
        reviews: 'Reviews',
      },
      weekdays: ['M', 'T', 'W', 'T', 'F', 'S', 'S'],
    },
    queues: {
      title: 'Queues',
      moderation: 'Moderation queue',
      moderationCount: '{{count}} open case(s)',
      appeals: 'Appeals',
      appealsCount: '{{count}} pending',
      verification: 'Identity verifications',
      verificationCount: '{{count}} pending',
    },
    growth: {
      title: 'Account growth',
      trend: '+{{value}}% vs last year',
      months: ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul'],
    },
    roles: {
      title: 'Admin roles',
      seeAll: 'See all',
      updatedToday: 'Updated today',
      superAdmin: 'Super admin',
      moderationLead: 'Moderation lead',
      moderator: 'Moderator',
      support: 'Support',
    },
    spotlight: {
      title: 'Account to review',
      name: 'Account awaiting verification',
      subtitle: 'Level 2 verification pending',
      cta: 'Search for an account',
    },
    banners: {
      audit: {
        title: 'Audit log',
        subtitle: 'Last entry today',
        cta: 'See all',
      },
      pages: {
        title: 'Page search',
        subtitle: '{{count}} Page(s) awaiting verification',
        cta: 'See all',
      },
    },
    team: {
      title: 'Admin team',
      seeAll: 'See all',
      members: [
        {
          name: 'Mariam K.',
          role: 'Moderation lead',
        },
        {
          name: 'Junior M.',
          role: 'Moderator',
        },
        {
          name: 'Awa S.',
          role: 'Moderator',
        },
        {
          name: 'Prince L.',
          role: 'Support',
        },
      ],
    },
    activity: {
      title: 'Recent activity',
      items: [
        'An appeal was settled',
        'A Page was verified',
        'A post was removed',
        'A role was assigned',
      ],
    },
    upcoming: {
      title: 'Moderation queue',
      priority: 'Priority {{value}}',
      items: ['Post — 3 report(s)', 'Comment — 2 report(s)', 'Page — 1 report(s)'],
    },
    links: {
      moderationQueue: 'Moderation queue',
      appealsQueue: 'Appeals',
      auditLog: 'Audit log',
      roles: 'Admin roles',
    },
  },
  'SCREEN-181': {
    title: 'Moderation history',
    description: 'Moderation decisions already made.',
  },
  'SCREEN-182': {
    title: 'Appeals',
    description: 'Appeals waiting for a decision.',
  },
  'SCREEN-183': {
    title: 'Appeal review',
    description: 'Review the contested decision and settle the appeal.',
  },
  'SCREEN-186': {
    title: 'Account search',
    description: 'Find an account by name, handle, or phone number.',
  },
  'SCREEN-187': {
    title: 'Account record',
    description: "This account's identity, activity, and sanctions.",
  },
  'SCREEN-188': {
    title: 'Page search',
    description: 'Find a Page by name or handle.',
  },
  'SCREEN-189': {
    title: 'Page record',
    description: "This Page's members, verification, and sanctions.",
  },
  'SCREEN-190': {
    title: 'Content policies',
    description: 'The rules applied by moderation and the AI agents.',
  },
  'SCREEN-191': {
    title: 'Edit policy',
    description: 'Version, text, and severity of this content policy.',
  },
  'SCREEN-192': {
    title: 'Admin roles',
    description: 'The people with access to the admin area, and their rights.',
  },
  'SCREEN-193': {
    title: 'Assign a role',
    description: 'Give an account an admin role.',
  },
  'SCREEN-194': {
    title: 'AI agents',
    description: 'The active AI agents and their scope.',
  },
  'SCREEN-195': {
    title: 'Prompt versions',
    description: 'History of prompt versions used by the AI agents.',
  },
  'SCREEN-196': {
    title: 'AI costs',
    description: 'Spending on calls to AI providers.',
  },
  'SCREEN-197': {
    title: 'Campaign review',
    description: 'Ad campaigns awaiting review.',
  },
  'SCREEN-198': {
    title: 'Financial dashboard',
    description: 'Platform revenue, subscriptions, and payments.',
  },
  'SCREEN-199': {
    title: 'Audit log',
    description: "The history of the admin team's actions.",
  },
  'SCREEN-200': {
    title: 'Feature flags',
    description: 'Turn features on or off per environment.',
  },
  'SCREEN-201': {
    title: 'Push dispatch health',
    description:
      'Checks that push notifications are actually going out, without a manual SQL query.',
  },
  'SCREEN-202': {
    title: 'Post search',
    description: "Find a post by its text or its author's name, without waiting for a report.",
  },
  'SCREEN-203': {
    title: 'Comment search',
    description: "Find a comment by its text or its author's name, without waiting for a report.",
  },
  'SCREEN-204': {
    title: 'Product search',
    description:
      'Find a product by its name, brand, or the shop selling it, without waiting for a report.',
  },
  'SCREEN-211': {
    title: 'Search',
    description: 'Find an account, a Page, a post, a comment, or a product — grouped by tab.',
  },
  'SCREEN-219': {
    title: 'Suspicious probing',
    description:
      'Lists accounts whose recent activity looks like systematic id-guessing, for a suspension decision.',
  },
  'SCREEN-220': {
    title: 'Deleted accounts and Pages',
    description: 'Deleted accounts and Pages, with the date and reason.',
  },
  'SCREEN-221': {
    title: 'RO Rededuze',
    description:
      'Preview of the future real-time event feed reserved for Shop/Brand Pages subscribed to the Brand plan.',
  },
  'SCREEN-222': {
    title: 'RO Rededuze',
    description:
      'Admin view of the future real-time event feed — named, for observability and governance purposes.',
  },
  'SCREEN-223': {
    title: 'Broadcast notifications',
    description:
      'Send a notification (Information or Reminder) to a specific Page/Profile or to everyone who matches a criterion.',
  },
  'SCREEN-224': {
    title: 'Customer support',
    description: 'Get help and follow your support requests.',
  },
  'SCREEN-225': {
    title: 'Report a problem',
    description: 'Support ticket form — title, description, up to 2 screenshots.',
  },
  'SCREEN-226': {
    title: 'Your request',
    description: "Support's replies and the progress of your request.",
  },
  'SCREEN-227': {
    title: 'Support tickets',
    description: "Users' requests waiting for a reply.",
  },
  'SCREEN-228': {
    title: 'Support ticket details',
    description: "This request's messages and attachments.",
  },
  'SCREEN-229': {
    title: 'Plan limits',
    description: "Each subscription plan's limits, adjustable without touching the code.",
  },
  'SCREEN-230': {
    title: 'Pricing',
    description:
      'Subscription prices, cost per Scanner action, and credit packs for sale — adjustable without touching the code.',
  },
  'SCREEN-231': {
    title: 'Data retention',
    description: 'How long RO Rededuze event logs are kept, adjustable without touching the code.',
  },
  'SCREEN-232': {
    title: 'App versions',
    description:
      'Minimum required version, latest published version and store addresses, adjustable without touching the code.',
  },
  'SCREEN-233': {
    title: 'Access restrictions',
    description:
      'Email domains blocked at sign-up and actions that require a verified identity, adjustable without touching the code.',
  },
  'SCREEN-234': {
    title: 'Email integrity',
    description:
      'Delay between email reconfirmations and accounts locked for not responding — to spot who uses a temporary address.',
  },
  'SCREEN-235': {
    title: 'Pending ingredients',
    description:
      'Ingredients typed in by a shop and never matched to the catalog — to link to an existing ingredient or add with a risk level.',
  },
  'SCREEN-236': {
    title: 'Network health',
    description:
      "Retried, slow or failed requests reported by users' devices, by Cloudflare point of presence, platform and route.",
  },
  'SCREEN-237': {
    title: 'Brand directory',
    description: "The brands' official websites, consulted to check that a product is genuine.",
  },
} satisfies typeof fr;
