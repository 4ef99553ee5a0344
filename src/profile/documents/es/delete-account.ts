import { settings } from '@/settings';

import { section, type LegalDocument } from '../legal-document';

const { supportEmail, webOrigin } = settings;

export const deleteAccount: LegalDocument = {
  screenTitle: 'Eliminar cuenta',
  title: 'Cómo eliminar tu cuenta de Brivola',
  updated: '26 de diciembre de 2026',
  sections: [
    section(
      'Desde la app o el sitio',
      [
        `Inicia sesión en la app o en ${webOrigin} y abre tu perfil.`,
        'Entra a Configuración y luego a «Privacidad y datos».',
        'Elige «Eliminar cuenta» y confirma con «Eliminar cuenta para siempre».',
      ],
      'La eliminación es inmediata y no se puede deshacer. Si quieres una copia de tus datos, usa antes «Descargar mis datos», en «Privacidad y datos».',
    ),
    section(
      'Qué se borra',
      [
        'Tu acceso y tu perfil: correo, teléfono, nombres, foto, portada, biografía, ciudad e intereses.',
        'Todos tus anuncios y borradores, también los vendidos, con sus fotos y puntos de encuentro.',
        'Tus conversaciones completas, también para la otra persona, con sus fotos, ofertas y compraventas.',
        'Las reseñas que escribiste y las que recibiste.',
        'Tus favoritos, historial, búsquedas guardadas, seguidores, bloqueos, notificaciones, apelaciones y preferencias.',
      ],
      'Las denuncias que hiciste se conservan sin vínculo contigo, y las que otras personas hicieron sobre ti, sin tu perfil. Las fotos que no se borren al momento las elimina una limpieza diaria en un máximo de 3 días. Los respaldos, cachés y registros técnicos de nuestros proveedores caducan en sus propios plazos, y no podemos borrar lo que alguien más haya guardado o compartido.',
    ),
    section(
      'Borrar solo una parte',
      'Sin cerrar tu cuenta puedes borrar tu historial, tus favoritos y tus búsquedas guardadas, quitar tu nombre visible, biografía, ciudad, intereses o portada, y cambiar tu foto. También puedes eliminar un anuncio: deja de mostrarse al momento y a los 30 días borramos sus fotos y puntos de encuentro, salvo la portada de una venta o lo que necesite una denuncia abierta.',
      `Para borrar algo que la app no te deja quitar, como un mensaje, una reseña o el texto de un anuncio eliminado, escríbenos a ${supportEmail}.`,
    ),
    section(
      'Si no puedes entrar a tu cuenta',
      `Prueba con «¿Olvidaste tu contraseña?» o entra con un código. Si no funciona, escribe a ${supportEmail} con tu nombre de usuario, de preferencia desde el correo de tu cuenta. Comprobaremos que es tuya y te responderemos en un máximo de 20 días hábiles.`,
    ),
  ],
};
