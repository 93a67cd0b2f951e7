export { EditBeautyProfileScreen as default } from '#/features/profiles/beauty/EditBeautyProfileScreen';
