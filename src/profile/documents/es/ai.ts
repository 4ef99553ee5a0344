import { settings } from '@/settings';

import { named, section, type LegalDocument } from '../legal-document';

const { aiProviderName, supportEmail, webOrigin } = settings;

export const ai: LegalDocument = {
  screenTitle: 'Aviso de IA',
  title: 'Aviso de Inteligencia Artificial',
  updated: '26 de diciembre de 2026',
  sections: [
    section(
      'Dónde la usamos',
      'Brivola usa un modelo de inteligencia artificial (IA) que interpreta fotos, y solo para esto:',
      [
        'Sugerir la categoría de tu anuncio a partir de su foto de portada.',
        'Redactar un borrador del título y de la descripción, en español.',
        'Reconocer la marca del artículo cuando se ve en la portada.',
        'Convertir la foto con que buscas en palabras y una categoría para encontrar artículos parecidos.',
      ],
    ),
    section(
      'Qué se procesa',
      'Cuando pones una portada nueva en el formulario de un anuncio, la app envía automáticamente una copia reducida de esa foto; al buscar por foto, envía una copia de la que elijas. La copia mide como máximo 640 píxeles de ancho y no lleva metadatos.',
      `Nuestro servidor la pasa a nuestro proveedor de IA${named(aiProviderName)}, que puede estar fuera de México, junto con nuestras instrucciones y la lista de categorías. No le enviamos tu nombre, tu cuenta, tu ubicación, tus chats ni tus demás fotos. Sí recibe todo lo que se vea en la imagen.`,
      'Nosotros no guardamos esa copia ni entrenamos modelos con ella; el proveedor la trata según sus condiciones de servicio. De una búsqueda por foto conservamos durante 7 días las palabras y la categoría reconocidas, y de cada uso, durante 2 días, un contador para aplicar los límites por hora.',
    ),
    section(
      'Las sugerencias son borradores',
      'Nada se publica hasta que tú lo publicas. Puedes usar una sugerencia, corregirla, pedir otra o descartarla, y cambiar la categoría cuando quieras.',
      'El anuncio es tuyo y tú respondes por lo que dice. Revisa que la marca, el modelo y los detalles sean ciertos, y agrega los defectos que la foto no muestre.',
    ),
    section(
      'Sus límites',
      'La IA se equivoca: puede confundir un objeto, inventar detalles o no reconocer nada. No sabe si un artículo es auténtico, si funciona ni cuánto vale, y a veces no está disponible.',
      'La IA no toma decisiones sobre ti. Las denuncias, suspensiones y apelaciones las resuelven personas, y el orden de tu inicio sale de reglas sobre cercanía, fecha, intereses y actividad que se calculan en nuestra propia base de datos.',
    ),
    section(
      'Tus opciones',
      'Siempre puedes escribir tu anuncio a mano y buscar con texto. El análisis de la portada no tiene un interruptor: si no quieres que una foto se procese, no la pongas como portada ni busques con ella. Evita que en esas fotos aparezcan rostros, documentos, placas o domicilios.',
      `Si una sugerencia te parece ofensiva o tienes dudas, escríbenos a ${supportEmail}. Tus derechos sobre tus datos están en el Aviso de Privacidad, en ${webOrigin}/legal/privacy.`,
    ),
  ],
};
