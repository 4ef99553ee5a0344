import { settings } from '@/settings';

import { section, type LegalDocument } from '../legal-document';

const { supportEmail, webOrigin } = settings;

export const support: LegalDocument = {
  screenTitle: 'Ayuda',
  title: 'Centro de ayuda',
  updated: '27 de diciembre de 2026',
  sections: [
    section(
      'Contacto',
      `Escríbenos a ${supportEmail}. Dinos tu nombre de usuario, qué pasó y si usas Android, iPhone o el sitio; una captura de pantalla ayuda mucho. Nunca nos mandes tu contraseña ni tus códigos.`,
    ),
    section('Problemas comunes', [
      'No llega mi código. Revisa que el correo o el teléfono estén bien escritos y busca en el correo no deseado. Puedes pedir otro al minuto, o a los 30 segundos si llega por SMS; usa siempre el más reciente.',
      'Olvidé mi contraseña. Toca «¿Olvidaste tu contraseña?» al iniciar sesión y te enviaremos un enlace, que vale cinco minutos.',
      'No puedo publicar. Comprueba tu conexión y que todas las fotos hayan subido. Se pueden publicar hasta 10 anuncios cada 10 minutos; en Configuración, «Estado de la cuenta», ves si tienes una suspensión.',
      'No veo artículos cerca. Toca la ubicación (en el teléfono, en «Cerca») y elige tu ciudad, o permite que la app use la de tu dispositivo.',
      'No recibo notificaciones. Revisa Configuración, «Notificaciones», y el permiso en los ajustes de tu teléfono. El sitio web no envía notificaciones push: ahí las ves en la campana.',
    ]),
    section('Compra y vende con seguridad', [
      'Queden de día en un lugar público y concurrido, y avísale a alguien de confianza. Los puntos de encuentro de un anuncio son públicos: no pongas tu casa.',
      'Revisa el artículo antes de pagar y no des anticipos. Si vendes, confirma el depósito en tu propio banco, no en una captura. Brivola no cobra, no guarda pagos ni hace envíos: quien te diga lo contrario intenta estafarte.',
      'Mantén la conversación en el chat y no compartas códigos, contraseñas ni datos de tu tarjeta. Si algo no te cuadra, denuncia y bloquea a esa persona desde su perfil o desde el chat.',
    ]),
    section(
      'Si una compraventa sale mal',
      'Habla primero con la otra persona. Antes de la entrega, cualquiera de las dos puede usar «Cancelar compraventa» en el chat. Si se marcó como entregada y no recibiste el artículo, no lo confirmes: toca «Reportar problema». Una venta ya confirmada se puede reportar desde su reseña.',
      'Podemos retirar anuncios y suspender cuentas, pero no devolver dinero, porque los pagos no pasan por Brivola. Si fue un fraude, guarda la conversación y tus comprobantes, avisa a tu banco y denuncia ante el Ministerio Público. En una emergencia llama al 911.',
    ),
    section(
      'Tu cuenta y tus datos',
      `En Configuración cambias tu correo y tu contraseña (si te registraste con correo), verificas tu teléfono y administras tus bloqueos; en «Privacidad y datos» descargas tus datos o eliminas tu cuenta. Los detalles están en ${webOrigin}/legal/privacy y en ${webOrigin}/legal/delete-account.`,
    ),
  ],
};
