/*
 * Entry point: loading this module boots the page.
 */
import { bootPage } from './bootPage.ts';

bootPage();
