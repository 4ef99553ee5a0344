import { Stack, useLocalSearchParams, useRouter } from 'expo-router';
import { ScrollView, View } from 'react-native';

import { Chip } from '../controls/Chip';
import { PageTopBar } from '../controls/PageTopBar';
import { useScreenStyle } from '../device';
import Localisation, { useTranslate } from '../i18n';
import { useThemePreference } from '../theme';
import { Layout, Space } from '../tokens';
import { ButtonsSection } from './sections/ButtonsSection';
import { CardsSection } from './sections/CardsSection';
import { FieldsSection } from './sections/FieldsSection';
import { LeavingSection } from './sections/LeavingSection';
import { OverlaysSection } from './sections/OverlaysSection';
import { PeopleSection } from './sections/PeopleSection';
import { PicturesSection } from './sections/PicturesSection';
import { StatesSection } from './sections/StatesSection';
import { TabsSection } from './sections/TabsSection';
import { TextSection } from './sections/TextSection';

const SECTIONS = {
  text: TextSection,
  buttons: ButtonsSection,
  people: PeopleSection,
  cards: CardsSection,
  states: StatesSection,
  pictures: PicturesSection,
  tabs: TabsSection,
  fields: FieldsSection,
  overlays: OverlaysSection,
  leaving: LeavingSection,
};

type SectionName = keyof typeof SECTIONS;

/** Every part of the UI kit, for looking at while working on it: /gallery?section=buttons */
export function Gallery() {
  const router = useRouter();
  const { section = 'text' } = useLocalSearchParams<{ section?: SectionName }>();
  const { preference, setPreference } = useThemePreference();
  const { language } = useTranslate();
  const Section = SECTIONS[section];

  function show(name: SectionName) {
    // Leaving takes a screen of its own.
    if (name === 'leaving') router.push({ pathname: '/gallery', params: { section: name } });
    else router.setParams({ section: name });
  }

  return (
    <View style={useScreenStyle()}>
      <Stack.Screen options={{ headerShown: false }} />
      <PageTopBar title="Gallery" />
      <ScrollView
        contentContainerStyle={[Layout.contentBand, { padding: Space.lg, gap: Space.xl }]}
      >
        <View style={Layout.wrap2}>
          {(['system', 'light', 'dark'] as const).map((scheme) => (
            <Chip
              key={scheme}
              label={scheme}
              selected={scheme === preference}
              onPress={() => setPreference(scheme)}
            />
          ))}
          {(['es-MX', 'en'] as const).map((name) => (
            <Chip
              key={name}
              label={name}
              selected={name === language}
              onPress={() => Localisation.setLanguage(name)}
            />
          ))}
        </View>
        <View style={Layout.wrap2}>
          {(Object.keys(SECTIONS) as SectionName[]).map((name) => (
            <Chip key={name} label={name} selected={name === section} onPress={() => show(name)} />
          ))}
        </View>
        <Section />
      </ScrollView>
    </View>
  );
}
