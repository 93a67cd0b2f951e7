/*
 * Supplies the English wording for customer support: the help screen, the form for reporting a
 * problem, a sent request with its status, the frequent questions and the posting rules. It is one
 * nested constant without logic, so a text is reached by its path: `ticket.status.IN_PROGRESS`
 * leads to "In progress". The French module is imported for its type alone and leaves nothing
 * behind at run time; the check at the end of the object uses that type to keep both languages in
 * the same shape. Names in double braces, such as `{{topic}}` or `{{date}}`, are slots that take a
 * value when the text is looked up.
 */
import type fr from '../fr/support';

/**
 * `satisfies typeof fr` stops the type check when a key is missing here or exists only here, at
 * any depth, so a key is added, renamed or removed in both languages together. It compares keys
 * and value types, not wording: a slot such as `{{brandName}}` must keep the name that callers
 * pass in, or its value won't be filled in. Figures such as the 2 images of `photosHint`, the 6
 * photos of `scanner_authenticity` and the 30 days of `delete_account` are plain words rather than
 * slots, so they change only when the sentence is edited. The same goes for button names quoted
 * inside the answers.
 */
export default {
  home: {
    title: 'Customer support',
    intro: "A question, a bug to report? We're here to help.",
    reportButton: 'Report a problem',
    faqTitle: 'Frequently asked questions',
    faqEmpty: 'No questions for now.',
    replayTour: 'Replay the home tour',
  },
  report: {
    title: 'Report a problem',
    prefilledFrom: 'About: {{topic}}',
    titleLabel: 'Title',
    titlePlaceholder: 'Sum up your problem in a few words',
    descriptionLabel: 'Description',
    descriptionPlaceholder: 'Tell us what happened, with as much detail as you can',
    photosLabel: 'Screenshots (optional)',
    photosHint: 'Up to 2 images to help us understand the problem',
    addPhoto: 'Add a photo',
    removePhotoAccessibilityLabel: 'Remove this photo',
    submitButton: 'Send',
  },
  ticket: {
    title: 'Your request',
    notFound: 'This request could not be found.',
    submittedOn: 'Sent on {{date}}',
    status: {
      OPEN: 'Pending',
      IN_PROGRESS: 'In progress',
      RESOLVED: 'Resolved',
    },
  },
  faq: {
    scanner_authenticity: {
      question: 'How do I check whether a product is genuine?',
      answer:
        'On the home screen, open the Scanner (the large button in the middle at the bottom) and choose "Check a product". Take or import up to 6 photos of the product (packaging, logo, legal mentions), then start the analysis. It uses the credits of your Profile or Page; if there aren\'t enough left, you can pay for a single scan or choose a plan.',
    },
    order_not_received: {
      question: "My order hasn't arrived, or the shop doesn't answer. What can I do?",
      answer:
        'Orders are settled directly between you and the shop: send it a message from its Page. If it wrote to you about your order, tap "Reservation" on its message to see the details again. If it can\'t be reached, or the product isn\'t what was advertised, tell us, with the name of the shop and the date of the order.',
    },
    account_suspended: {
      question: 'My account or my Page was suspended. What can I do?',
      answer:
        'A suspended account sees the reason as soon as the app opens; for a Page, switch to it. There, the button to view the decision and appeal lets you give your side: it is the fastest way to be heard.',
    },
    premium_not_activated: {
      question: "I paid, but my Premium badge doesn't show. Why?",
      answer:
        'Activation can take a few minutes after the payment is confirmed. If nothing has changed by then, report it to us with the payment method and the date.',
    },
    otp_not_received: {
      question: "My verification code doesn't arrive. What can I do?",
      answer:
        'The code for signing in comes by email: look in your spam folder, too. A text message is only sent to confirm a new phone number: check the number shown and your signal, then go back to ask for another code.',
    },
    change_phone_number: {
      question: 'How do I change my phone number?',
      answer:
        'Go to Settings → Account & security and tap "Change" below your number. We first check that it\'s really you, then a code is sent to the new number. You can also add or change your email address there.',
    },
    report_counterfeit: {
      question: 'How do I report a counterfeit or dangerous product?',
      answer:
        'Open the Page of the shop that sells it, then its menu (the three dots), and choose "Report this Page" with the reason "Dangerous or non-compliant product". Write to us from here as well, with the names of the product and the shop: a photo helps us act fast.',
    },
    notifications_not_arriving: {
      question: "I don't get my notifications. What can I do?",
      answer:
        "First check, in your phone's settings, that the app may send them. Then look in Settings → Notifications to see which ones are on. If the problem goes on, report it to us.",
    },
    create_page: {
      question: 'How do I create a Page or a shop?',
      answer:
        'On the home screen, tap the arrow at the bottom right to open "Switch profile", then "Create a Page", and follow the steps. How many Pages you can have depends on the plan of your Profile, free or Premium.',
    },
    delete_account: {
      question: 'How do I delete my account?',
      answer:
        'Go to Settings: "Delete my account" is at the very bottom. Your account is erased for good 30 days after you ask; until then, you can cancel at any time in the same place.',
    },
  },
  contentRules: {
    title: 'Posting rules',
    heroTitle: 'What you can post and sell',
    heroText:
      '{{brandName}} is a safe place to take care of your skin. Read these rules before you post or sell: content that doesn’t follow them can be removed.',
    step: 'Step {{step}}',
    allowed: 'Allowed',
    forbidden: 'Not allowed',
    link: {
      title: 'What you can sell and post',
      subtitle: 'Read this so your content isn’t removed.',
    },
    posts: {
      title: 'Your posts',
      subtitle: 'The feed is about beauty… and getting to know each other.',
      allowedItems: {
        beauty: 'Talking about care, products and beauty routines.',
        results: 'Sharing your results, your reviews, your before and after.',
        questions: 'Asking a question or for advice.',
        yourself: 'Posting a photo of yourself, introducing yourself, saying hello.',
        tips: 'Giving a tip for the skin or the body.',
      },
      forbiddenItems: {
        otherSales: 'Selling anything but cosmetics: phones, tablets, cars, houses, plots of land.',
        sexual: 'Posting pornographic or sexual images.',
        violent: 'Posting violent, shocking or dangerous images.',
        hate: 'Insults, harassment or hateful speech.',
        scams: 'Scams and counterfeit products.',
      },
    },
    products: {
      title: 'Products in your shop',
      subtitle: 'Cosmetics only: skin, body, hygiene.',
      allowedItems: {
        care: 'Face and body care: creams, gels, serums, beauty milks.',
        sun: 'Sunscreens.',
        spots: 'Products against dark spots, pimples and stretch marks.',
        oils: 'Cosmetic oils, but neither cooking oils nor home-made preparations.',
        hygiene: 'Soaps, shower gels, deodorants.',
        supplements: 'Beauty supplements, such as collagen, and food supplements for the skin.',
        baby: 'Products for babies and children, perfumes included.',
      },
      forbiddenItems: {
        adultPerfume:
          'Perfumes for adults, even of big brands. Those for babies, children and teenagers are allowed.',
        hair: 'Products for the hair only: relaxers, hair extensions, wigs.',
        accessories: 'Accessories and devices: false eyelashes, brushes, care devices.',
        nonCosmetic:
          'Anything that isn’t a cosmetic: phones, televisions, chairs, armchairs, clothes.',
        dangerous: 'Products that are dangerous for the skin, such as some skin lighteners.',
      },
    },
    photos: {
      title: 'Your product photos',
      subtitle: 'The first photo matters most: it’s the one people see everywhere.',
      coverBadge: 'Photo 1',
      coverTitle: 'The cover photo',
      cover: {
        alone: 'The product alone, clearly visible.',
        hand: 'It may be held in a hand.',
        background: 'The background doesn’t matter.',
        noPoster: 'No poster or advertising montage.',
        noPerson: 'Nobody visible: only the hand, never the face or the body.',
      },
      otherBadge: 'Photos 2, 3…',
      otherTitle: 'The following photos',
      other: {
        posters: 'A poster that presents the product’s benefits.',
        beforeAfter: 'Results, before and after.',
        usage: 'The product in use, its composition, its packaging.',
      },
    },
    consequences: {
      title: 'If a rule isn’t followed',
      subtitle: 'We’d rather warn than punish.',
      removed: 'The content or product concerned is removed.',
      warning: 'You receive a warning that explains why.',
      suspension: 'If it happens again, your account or your Page can be suspended.',
      appeal:
        'You are always told and can appeal: against a removal or a suspension on the screen that announces it, against a warning by writing to support.',
    },
    help: 'A question? Write to us',
  },
} satisfies typeof fr;
