import { useFonts } from 'expo-font';
import { View } from 'react-native';
import { ICON_FONT, Icon, iconFontSource } from '#/ui/Icon';
export default function I() {
  useFonts({ [ICON_FONT]: iconFontSource });
  return (
    <View>
      <Icon name="heart-outline" size={48} color="red" />
    </View>
  );
}
