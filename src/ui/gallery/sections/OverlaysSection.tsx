import { useState } from 'react';
import { View } from 'react-native';

import { Button } from '../../controls/Button';
import { SearchPill } from '../../controls/SearchPill';
import { Text } from '../../controls/Text';
import { SelectOptionsList } from '../../fields/SelectField';
import { TextField } from '../../fields/TextField';
import { choose, confirm } from '../../overlays/dialogs';
import { DropdownMenu, MenuRow } from '../../overlays/DropdownMenu';
import { Sheet, type SheetProps } from '../../overlays/Sheet';
import { showToast } from '../../overlays/toasts';
import { Layout, Space } from '../../tokens';

const LONG_TEXT =
  'Un texto largo para ver qué pasa cuando no cabe. Se repite varias veces hasta llenar la hoja. ';
const OPTIONS = Array.from({ length: 60 }, (_, index) => ({
  id: index,
  label: `Opción ${index + 1}`,
  sublabel: index % 7 === 0 ? 'Jalisco' : undefined,
}));

function Options() {
  const [value, setValue] = useState(2);
  return <SelectOptionsList options={OPTIONS} value={value} onSelect={setValue} />;
}

const SHEETS = {
  'Sheet: short': { title: 'Una hoja corta', children: <Text>Jálame hacia abajo.</Text> },
  'Sheet: long text': {
    title: 'Un título que no cabe en una sola línea de la hoja',
    scrollable: true,
    children: <Text>{LONG_TEXT.repeat(40)}</Text>,
  },
  'Sheet: list': {
    title: 'Elige una opción',
    size: 'tall',
    onBack() {},
    children: <Options />,
  },
  'Sheet: keyboard': {
    title: 'Tu oferta',
    avoidKeyboard: true,
    children: <TextField autoFocus multiline label="Mensaje" placeholder="Escribe algo" />,
  },
  'Sheet: adaptive': {
    title: 'Tarjeta o hoja',
    anchor: 'adaptive',
    children: <Text>En una ventana ancha soy una tarjeta.</Text>,
  },
} satisfies Record<string, Partial<SheetProps>>;

type SheetName = keyof typeof SHEETS;

function askToDelete() {
  return confirm({
    title: '¿Eliminar este anuncio?',
    message: 'No podrás recuperarlo y quienes lo guardaron dejarán de verlo.',
    icon: 'trash-outline',
    tone: 'danger',
    confirmLabel: 'Eliminar',
    cancelLabel: 'Cancelar',
  });
}

function Menus() {
  const [anchor, setAnchor] = useState<'center' | 'below'>();
  const [isOpen, setIsOpen] = useState(false);
  const [sort, setSort] = useState('Más recientes');
  const close = () => setIsOpen(false);

  function open(at: typeof anchor) {
    setAnchor(at);
    setIsOpen(true);
  }

  return (
    <>
      <Button size="sm" title="Menu: centred" onPress={() => open('center')} />
      <Button size="sm" title="Menu: hanging" onPress={() => open('below')} />
      <DropdownMenu
        visible={isOpen}
        anchor={anchor}
        top={120}
        label="Ordenar"
        onClose={close}
        testID="menu"
      >
        {['Más recientes', 'Precio más bajo', 'Lo más cercano a donde estás ahora mismo'].map(
          (label) => (
            <MenuRow
              key={label}
              label={label}
              selected={label === sort}
              onPress={() => {
                setSort(label);
                close();
              }}
            />
          ),
        )}
      </DropdownMenu>
    </>
  );
}

export function OverlaysSection() {
  const [open, setOpen] = useState<SheetName>();
  const [answer, setAnswer] = useState('–');
  const [dismissals, setDismissals] = useState(0);
  const [shown, setShown] = useState<SheetName>('Sheet: short');

  function openSheet(name: SheetName) {
    setShown(name);
    setOpen(name);
  }

  return (
    <View style={{ gap: Space.md }}>
      <View style={Layout.wrap2}>
        {(Object.keys(SHEETS) as SheetName[]).map((name) => (
          <Button key={name} size="sm" title={name} onPress={() => openSheet(name)} />
        ))}
        <Menus />
        <Button
          size="sm"
          title="Dialog: delete"
          onPress={() => askToDelete().then((isSure) => setAnswer(String(isSure)))}
        />
        <Button
          size="sm"
          title="Dialog: choices"
          onPress={() =>
            choose({
              title: '¿Guardar como borrador?',
              message: 'Puedes terminarlo después.',
              confirmLabel: 'Guardar borrador',
              altLabel: 'Descartar',
              altTone: 'danger',
              cancelLabel: 'Cancelar',
            }).then(setAnswer)
          }
        />
        <Button
          size="sm"
          title="Toast: success"
          onPress={() => showToast({ title: 'Borrador guardado', tone: 'success' })}
        />
        <Button
          size="sm"
          title="Toast: error"
          onPress={() =>
            showToast({
              title: 'No pudimos publicar tu anuncio porque algo salió mal',
              body: LONG_TEXT.repeat(2),
              tone: 'error',
            })
          }
        />
      </View>
      <Text testID="overlay-state">{`answer ${answer}, dismissed ${dismissals}`}</Text>
      <SearchPill placeholder="¿Qué buscas?" onPress={() => openSheet('Sheet: list')} />
      <Sheet
        visible={open !== undefined}
        onClose={() => setOpen(undefined)}
        onDismiss={() => setDismissals((count) => count + 1)}
        testID="sheet"
        backdropTestID="sheet-backdrop"
        {...SHEETS[shown]}
      >
        {SHEETS[shown].children}
        {shown === 'Sheet: short' && (
          <>
            <Button title="Ask" onPress={() => askToDelete().then((is) => setAnswer(String(is)))} />
            <Button
              variant="secondary"
              title="Close and ask"
              onPress={() => {
                setOpen(undefined);
                askToDelete().then((isSure) => setAnswer(String(isSure)));
              }}
            />
          </>
        )}
      </Sheet>
    </View>
  );
}
