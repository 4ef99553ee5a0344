import { settings } from '@/settings';

import { named, section, type LegalDocument } from '../legal-document';

const {
  aiProviderName,
  mailProviderName,
  operatorAddress,
  operatorName,
  supportEmail,
  webHostName,
  webOrigin,
} = settings;

export const privacy: LegalDocument = {
  screenTitle: 'Aviso de Privacidad',
  title: 'Aviso de Privacidad',
  updated: '27 de diciembre de 2026',
  sections: [
    section(
      '1. Quién es responsable de tus datos',
      `${operatorName}, con domicilio en ${operatorAddress}, es responsable del tratamiento de tus datos personales en la app Brivola y en ${webOrigin}, conforme a la Ley Federal de Protección de Datos Personales en Posesión de los Particulares. Para todo lo relacionado con tus datos escríbenos a ${supportEmail}.`,
    ),
    section('2. Qué datos tratamos', [
      'Cuenta y perfil: tu correo o teléfono; tu contraseña, que solo se guarda como una huella irreversible; lo que nos entreguen Google o Apple si entras con ellos (nombre, correo, identificador y, en su caso, el enlace a tu foto); y tu nombre de usuario, nombre visible, foto, portada, biografía, ciudad, intereses, idioma y preferencias. No pedimos datos bancarios, identificaciones ni datos sensibles.',
      'Lo que publicas y haces: anuncios y borradores con sus fotos y puntos de encuentro, mensajes y fotos del chat, ofertas, compraventas, reseñas, favoritos, a quién sigues o bloqueas, búsquedas guardadas, notificaciones, denuncias, suspensiones y apelaciones; además, qué anuncios se te mostraron, abriste o descartaste, cuánto tardas en responder y cuándo estuviste en línea por última vez.',
      'Ubicación: la ciudad que eliges o, con tu permiso, la posición de tu dispositivo, que se envía con tus consultas para mostrarte lo que hay cerca. No te rastreamos en segundo plano. En tu cuenta solo guardamos coordenadas cuando las pones en un punto de encuentro, en una búsqueda guardada o en un mensaje.',
      'Datos técnicos: la dirección IP y el tipo de dispositivo o navegador de tus sesiones, el identificador para notificaciones push, contadores de uso y reportes de fallas sin tu nombre ni tu cuenta. En tu dispositivo guardamos tu sesión, tus preferencias, tu ubicación elegida, tus búsquedas y anuncios recientes, una copia de tu inicio y, mientras usas la cámara, el anuncio que escribes. No usamos cookies ni rastreadores de publicidad.',
    ]),
    section(
      '3. Para qué los usamos',
      'Usamos tus datos para estas finalidades, necesarias para darte el servicio:',
      [
        'Crear tu cuenta, comprobar tu correo o teléfono y mantener tu sesión.',
        'Mostrar tu perfil y tus anuncios, y encontrar lo que buscas cerca de ti.',
        'Llevar tus chats, ofertas, entregas y reseñas, y mostrar la reputación que resulta de ellos.',
        'Avisarte de mensajes, ofertas y otros movimientos de tu cuenta.',
        'Sugerir la categoría y el texto de un anuncio y buscar por foto, como explica el Aviso de Inteligencia Artificial.',
        'Prevenir fraudes y abusos, y atender denuncias, apelaciones y requerimientos de autoridades.',
        'Darte soporte y encontrar y corregir fallas.',
      ],
      'Como finalidad secundaria, usamos tus intereses y tu actividad para ordenar tu inicio y avisarte de novedades que podrían gustarte. Puedes apagar esas notificaciones push en Configuración, quitar tus intereses, borrar tu historial u oponerte escribiéndonos; no por ello perderás el servicio.',
      'Cualquier persona, aun sin cuenta, puede ver tu perfil, tu antigüedad, tus anuncios publicados y vendidos con la ubicación exacta de sus puntos de encuentro, las reseñas que escribes y recibes, tu tiempo de respuesta y si verificaste tu teléfono. Quienes tienen cuenta ven además tu última conexión, salvo que haya un bloqueo, y tus listas de seguidores, salvo que las hagas privadas. Tu correo y tu teléfono no se muestran a otras personas.',
    ),
    section(
      '4. Con quién los compartimos',
      'No vendemos tus datos ni los damos a anunciantes. Nos apoyamos en estos proveedores, que pueden tratarlos fuera de México y reciben solo lo que necesita su tarea:',
      [
        `Supabase aloja la base de datos, el inicio de sesión y las fotos. Nuestro servicio de alojamiento web${named(webHostName)} entrega el sitio y las imágenes, y para ello ve tu dirección IP.`,
        `Twilio recibe tu teléfono y nuestro servicio de correo${named(mailProviderName)} tu dirección, para enviarte códigos y enlaces de acceso. Cloudflare Turnstile recibe tu dirección IP y señales de tu dispositivo para comprobar que no eres un robot.`,
        'Google y Apple saben que entras a Brivola si inicias sesión con ellos. Google Places recibe, a través de nuestro servidor y sin tu cuenta, el texto y las coordenadas con que buscas un lugar.',
        'Expo, junto con Google o Apple según tu teléfono, entrega las notificaciones push: recibe el identificador del dispositivo y el contenido del aviso, que puede incluir el nombre de quien te escribe y su mensaje.',
        `Nuestro proveedor de inteligencia artificial${named(aiProviderName)} recibe una copia reducida de la portada de tu anuncio o de la foto con que buscas, sin datos de tu cuenta.`,
        'Sentry recibe los reportes de fallas y muestras de rendimiento: el error, la pantalla, el modelo del dispositivo y la versión de la app, sin tu nombre, correo ni teléfono.',
      ],
      'Nuestro equipo de moderación ve las denuncias, quién las hizo y lo denunciado; a la persona denunciada no le decimos quién fue. Fuera de lo anterior, solo transferimos datos cuando la ley o una autoridad competente lo exige. Si compartes un anuncio o abres un mapa en otra app, aplica el aviso de privacidad de esa app.',
    ),
    section(
      '5. Tus derechos',
      'Tienes derecho a acceder a tus datos, rectificarlos, cancelarlos u oponerte a su uso (derechos ARCO), así como a revocar tu consentimiento o limitar su uso. En la app puedes editar tu perfil y, en Configuración, «Privacidad y datos», descargar tus datos hasta 3 veces al día, ocultar tus listas o eliminar tu cuenta. Los permisos de ubicación, cámara, fotos y notificaciones se retiran en los ajustes de tu dispositivo.',
      `Para cualquier otra solicitud escribe a ${supportEmail} con tu nombre, tu nombre de usuario, lo que pides y algo que acredite que la cuenta es tuya. Respondemos en un máximo de 20 días hábiles y, si procede, lo hacemos efectivo en los 15 siguientes. Si no quedas conforme, puedes acudir a la Secretaría Anticorrupción y Buen Gobierno.`,
    ),
    section(
      '6. Cuánto tiempo los guardamos',
      'Guardamos tu perfil y tu contenido mientras tengas cuenta. Un anuncio que eliminas deja de mostrarse y a los 30 días pierde sus fotos y puntos de encuentro, salvo la portada de una venta o lo que necesite una denuncia abierta; si llegó a publicarse, su texto permanece mientras tengas cuenta. Tu historial conserva los últimos 500 anuncios y, aunque lo borres, recordamos cuáles abriste para contar cada visita una sola vez, y cuáles marcaste con «No me interesa» para no volver a mostrártelos. Una limpieza diaria borra a los 7 días qué anuncios se te mostraron, a los 180 tus visitas como señales para recomendaciones, las palabras de una búsqueda por foto a los 7, y los contadores de uso y las fotos que no se usan en ningún lado a los 2. Al eliminar tu cuenta borramos tus datos de inmediato, salvo las denuncias, que se conservan sin vínculo con quien las hizo, y los respaldos y registros técnicos de nuestros proveedores, que caducan en sus propios plazos.',
    ),
    section(
      '7. Cómo los protegemos',
      'Tus datos viajan cifrados y la base de datos comprueba en cada consulta quién puede ver qué. En la app, un chat y sus fotos solo los ven sus dos participantes, pero no tienen cifrado de extremo a extremo: se guardan en nuestros servidores. Las fotos de anuncios, perfiles y reseñas puede abrirlas cualquiera que tenga su enlace; antes de subirlas les quitamos los metadatos, como el lugar donde se tomaron. Si una vulneración afecta tus derechos de forma significativa, te lo informaremos.',
    ),
    section(
      '8. Menores de edad',
      `Brivola es para mayores de 18 años y no recabamos a sabiendas datos de menores. Si sabes de una cuenta de una persona menor de edad, escríbenos a ${supportEmail} y la eliminaremos.`,
    ),
    section(
      '9. Cambios a este aviso',
      `Publicaremos cualquier cambio, con su fecha, en la app y en ${webOrigin}/legal/privacy. Si queremos usar tus datos para una finalidad nueva que requiera tu consentimiento, te lo pediremos antes.`,
    ),
  ],
};
