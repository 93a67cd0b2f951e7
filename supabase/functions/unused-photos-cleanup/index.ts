/*
 * Hands the photo cleanup to the hosted runtime as its handler.
 */
import { serve } from '../_shared/hosted.ts';
import { handler } from './handler.ts';

serve(handler);
