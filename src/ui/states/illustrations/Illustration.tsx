import { useId } from 'react';
import { View } from 'react-native';
import { SvgXml } from 'react-native-svg';

type IllustrationProps = {
  /** A whole SVG document, with colours that are the same in both themes. */
  drawing: string;
  /** Width over height. */
  aspect: number;
  size?: number;
};

export function Illustration({ drawing, aspect, size = 180 }: IllustrationProps) {
  // A browser takes the first clip path of a name, and loses it when that one's screen is covered.
  const own = useId().replace(/\W/g, '');
  const xml = drawing.replace(/id="|url\(#/g, (start) => start + own);
  return (
    <View aria-hidden>
      <SvgXml xml={xml} width={size} height={size / aspect} />
    </View>
  );
}
