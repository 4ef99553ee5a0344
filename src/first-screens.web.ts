// The browser fetches a screen when it is opened. These come with the page: fetched one inside
// the other, each would keep the splash up for another 300 ms.
import './screens/_layout';
import './screens/(tabs)/_layout';
import './screens/(tabs)/index';
