export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

export type Database = {
  // Allows to automatically instantiate createClient with right options
  // instead of createClient<Database, { PostgrestVersion: 'XX' }>(URL, KEY)
  __InternalSupabase: {
    PostgrestVersion: '13';
  };
  public: {
    Tables: {
      blocked_users: {
        Row: {
          blocked_id: string;
          blocker_id: string;
          created_at: string;
        };
        Insert: {
          blocked_id: string;
          blocker_id: string;
          created_at?: string;
        };
        Update: {
          blocked_id?: string;
          blocker_id?: string;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'blocked_users_blocked_id_fkey';
            columns: ['blocked_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'blocked_users_blocker_id_fkey';
            columns: ['blocker_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      brands: {
        Row: {
          id: number;
          name_es: string;
          slug: string;
          sort_order: number;
          subcategory_id: number;
        };
        Insert: {
          id: number;
          name_es: string;
          slug: string;
          sort_order: number;
          subcategory_id: number;
        };
        Update: {
          id?: number;
          name_es?: string;
          slug?: string;
          sort_order?: number;
          subcategory_id?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'brands_subcategory_id_fkey';
            columns: ['subcategory_id'];
            isOneToOne: false;
            referencedRelation: 'subcategories';
            referencedColumns: ['id'];
          },
        ];
      };
      categories: {
        Row: {
          id: number;
          kind: string | null;
          name_en: string;
          name_es: string;
          short_en: string | null;
          short_es: string | null;
          slug: string;
          sort_order: number;
        };
        Insert: {
          id: number;
          kind?: string | null;
          name_en: string;
          name_es: string;
          short_en?: string | null;
          short_es?: string | null;
          slug: string;
          sort_order: number;
        };
        Update: {
          id?: number;
          kind?: string | null;
          name_en?: string;
          name_es?: string;
          short_en?: string | null;
          short_es?: string | null;
          slug?: string;
          sort_order?: number;
        };
        Relationships: [];
      };
      cities: {
        Row: {
          id: number;
          lat: number;
          lng: number;
          name: string;
          population: number | null;
          state_name: string;
        };
        Insert: {
          id: number;
          lat: number;
          lng: number;
          name: string;
          population?: number | null;
          state_name: string;
        };
        Update: {
          id?: number;
          lat?: number;
          lng?: number;
          name?: string;
          population?: number | null;
          state_name?: string;
        };
        Relationships: [];
      };
      conversations: {
        Row: {
          buyer_id: string;
          buyer_last_read_at: string;
          id: string;
          last_message_at: string;
          listing_id: string;
          seller_first_reply_seconds: number | null;
          seller_id: string;
          seller_last_read_at: string;
        };
        Insert: {
          buyer_id: string;
          buyer_last_read_at?: string;
          id?: string;
          last_message_at?: string;
          listing_id: string;
          seller_first_reply_seconds?: number | null;
          seller_id: string;
          seller_last_read_at?: string;
        };
        Update: {
          buyer_id?: string;
          buyer_last_read_at?: string;
          id?: string;
          last_message_at?: string;
          listing_id?: string;
          seller_first_reply_seconds?: number | null;
          seller_id?: string;
          seller_last_read_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'conversations_buyer_id_fkey';
            columns: ['buyer_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'conversations_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'conversations_seller_id_fkey';
            columns: ['seller_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      guidance_dismissals: {
        Row: {
          dismissed: string[];
          user_id: string;
        };
        Insert: {
          dismissed?: string[];
          user_id: string;
        };
        Update: {
          dismissed?: string[];
          user_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'guidance_dismissals_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: true;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      interest_topics: {
        Row: {
          icon: string;
          id: number;
          keywords: string[];
          name_en: string;
          name_es: string;
          slug: string;
          sort_order: number;
        };
        Insert: {
          icon: string;
          id: number;
          keywords?: string[];
          name_en: string;
          name_es: string;
          slug: string;
          sort_order: number;
        };
        Update: {
          icon?: string;
          id?: number;
          keywords?: string[];
          name_en?: string;
          name_es?: string;
          slug?: string;
          sort_order?: number;
        };
        Relationships: [];
      };
      item_types: {
        Row: {
          id: number;
          name_en: string | null;
          name_es: string;
          slug: string;
          sort_order: number;
          subcategory_id: number;
        };
        Insert: {
          id: number;
          name_en?: string | null;
          name_es: string;
          slug: string;
          sort_order: number;
          subcategory_id: number;
        };
        Update: {
          id?: number;
          name_en?: string | null;
          name_es?: string;
          slug?: string;
          sort_order?: number;
          subcategory_id?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'item_types_subcategory_id_fkey';
            columns: ['subcategory_id'];
            isOneToOne: false;
            referencedRelation: 'subcategories';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_favorites: {
        Row: {
          created_at: string;
          listing_id: string;
          user_id: string;
        };
        Insert: {
          created_at?: string;
          listing_id: string;
          user_id: string;
        };
        Update: {
          created_at?: string;
          listing_id?: string;
          user_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_favorites_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_favorites_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_handoffs: {
        Row: {
          buyer_id: string;
          cancelled_at: string | null;
          confirmed_at: string | null;
          conversation_id: string;
          created_at: string;
          delivered_at: string | null;
          id: string;
          listing_id: string;
          offer_id: string;
          seller_id: string;
          status: string;
        };
        Insert: {
          buyer_id: string;
          cancelled_at?: string | null;
          confirmed_at?: string | null;
          conversation_id: string;
          created_at?: string;
          delivered_at?: string | null;
          id?: string;
          listing_id: string;
          offer_id: string;
          seller_id: string;
          status?: string;
        };
        Update: {
          buyer_id?: string;
          cancelled_at?: string | null;
          confirmed_at?: string | null;
          conversation_id?: string;
          created_at?: string;
          delivered_at?: string | null;
          id?: string;
          listing_id?: string;
          offer_id?: string;
          seller_id?: string;
          status?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_handoffs_buyer_id_fkey';
            columns: ['buyer_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_handoffs_conversation_id_fkey';
            columns: ['conversation_id'];
            isOneToOne: false;
            referencedRelation: 'conversations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_handoffs_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_handoffs_offer_id_fkey';
            columns: ['offer_id'];
            isOneToOne: false;
            referencedRelation: 'listing_offers';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_handoffs_seller_id_fkey';
            columns: ['seller_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_meetup_places: {
        Row: {
          address: string | null;
          id: string;
          lat: number;
          listing_id: string;
          lng: number;
          name: string;
          place_id: string | null;
          provider: string;
          sort_order: number;
        };
        Insert: {
          address?: string | null;
          id?: string;
          lat: number;
          listing_id: string;
          lng: number;
          name: string;
          place_id?: string | null;
          provider: string;
          sort_order: number;
        };
        Update: {
          address?: string | null;
          id?: string;
          lat?: number;
          listing_id?: string;
          lng?: number;
          name?: string;
          place_id?: string | null;
          provider?: string;
          sort_order?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_meetup_places_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_offers: {
        Row: {
          amount_mxn: number;
          buyer_id: string;
          conversation_id: string;
          created_at: string;
          created_by: string;
          expires_at: string | null;
          id: string;
          listing_id: string;
          parent_offer_id: string | null;
          responded_at: string | null;
          seller_id: string;
          status: string;
        };
        Insert: {
          amount_mxn: number;
          buyer_id: string;
          conversation_id: string;
          created_at?: string;
          created_by: string;
          expires_at?: string | null;
          id?: string;
          listing_id: string;
          parent_offer_id?: string | null;
          responded_at?: string | null;
          seller_id: string;
          status?: string;
        };
        Update: {
          amount_mxn?: number;
          buyer_id?: string;
          conversation_id?: string;
          created_at?: string;
          created_by?: string;
          expires_at?: string | null;
          id?: string;
          listing_id?: string;
          parent_offer_id?: string | null;
          responded_at?: string | null;
          seller_id?: string;
          status?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_offers_buyer_id_fkey';
            columns: ['buyer_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_offers_conversation_id_fkey';
            columns: ['conversation_id'];
            isOneToOne: false;
            referencedRelation: 'conversations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_offers_created_by_fkey';
            columns: ['created_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_offers_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_offers_parent_offer_id_fkey';
            columns: ['parent_offer_id'];
            isOneToOne: false;
            referencedRelation: 'listing_offers';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_offers_seller_id_fkey';
            columns: ['seller_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_photos: {
        Row: {
          height: number | null;
          id: string;
          listing_id: string;
          sort_order: number;
          storage_path: string;
          width: number | null;
        };
        Insert: {
          height?: number | null;
          id?: string;
          listing_id: string;
          sort_order: number;
          storage_path: string;
          width?: number | null;
        };
        Update: {
          height?: number | null;
          id?: string;
          listing_id?: string;
          sort_order?: number;
          storage_path?: string;
          width?: number | null;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_photos_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_review_photos: {
        Row: {
          height: number | null;
          id: string;
          review_id: string;
          sort_order: number;
          storage_path: string;
          width: number | null;
        };
        Insert: {
          height?: number | null;
          id?: string;
          review_id: string;
          sort_order: number;
          storage_path: string;
          width?: number | null;
        };
        Update: {
          height?: number | null;
          id?: string;
          review_id?: string;
          sort_order?: number;
          storage_path?: string;
          width?: number | null;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_review_photos_review_id_fkey';
            columns: ['review_id'];
            isOneToOne: false;
            referencedRelation: 'listing_reviews';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_review_tags: {
        Row: {
          review_id: string;
          tag_id: number;
        };
        Insert: {
          review_id: string;
          tag_id: number;
        };
        Update: {
          review_id?: string;
          tag_id?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_review_tags_review_id_fkey';
            columns: ['review_id'];
            isOneToOne: false;
            referencedRelation: 'listing_reviews';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_review_tags_tag_id_fkey';
            columns: ['tag_id'];
            isOneToOne: false;
            referencedRelation: 'review_tags';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_reviews: {
        Row: {
          body: string | null;
          created_at: string;
          followup_at: string | null;
          followup_body: string | null;
          followup_updated_at: string | null;
          id: string;
          listing_id: string;
          rating: number;
          replied_at: string | null;
          reply_body: string | null;
          reply_updated_at: string | null;
          revealed_at: string | null;
          reviewee_id: string;
          reviewer_id: string;
          sale_id: string;
          source: string;
          updated_at: string;
        };
        Insert: {
          body?: string | null;
          created_at: string;
          followup_at?: string | null;
          followup_body?: string | null;
          followup_updated_at?: string | null;
          id?: string;
          listing_id: string;
          rating: number;
          replied_at?: string | null;
          reply_body?: string | null;
          reply_updated_at?: string | null;
          revealed_at?: string | null;
          reviewee_id: string;
          reviewer_id: string;
          sale_id: string;
          source?: string;
          updated_at: string;
        };
        Update: {
          body?: string | null;
          created_at?: string;
          followup_at?: string | null;
          followup_body?: string | null;
          followup_updated_at?: string | null;
          id?: string;
          listing_id?: string;
          rating?: number;
          replied_at?: string | null;
          reply_body?: string | null;
          reply_updated_at?: string | null;
          revealed_at?: string | null;
          reviewee_id?: string;
          reviewer_id?: string;
          sale_id?: string;
          source?: string;
          updated_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_reviews_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_reviews_reviewee_id_fkey';
            columns: ['reviewee_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_reviews_reviewer_id_fkey';
            columns: ['reviewer_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_reviews_sale_id_fkey';
            columns: ['sale_id'];
            isOneToOne: false;
            referencedRelation: 'listing_sales';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_sales: {
        Row: {
          buyer_id: string;
          conversation_id: string;
          cover_path: string | null;
          id: string;
          listing_id: string;
          offer_id: string | null;
          review_window_started_at: string | null;
          seller_id: string;
          sold_at: string;
          title: string;
        };
        Insert: {
          buyer_id: string;
          conversation_id: string;
          cover_path?: string | null;
          id?: string;
          listing_id: string;
          offer_id?: string | null;
          review_window_started_at?: string | null;
          seller_id: string;
          sold_at: string;
          title: string;
        };
        Update: {
          buyer_id?: string;
          conversation_id?: string;
          cover_path?: string | null;
          id?: string;
          listing_id?: string;
          offer_id?: string | null;
          review_window_started_at?: string | null;
          seller_id?: string;
          sold_at?: string;
          title?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_sales_buyer_id_fkey';
            columns: ['buyer_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_sales_conversation_id_fkey';
            columns: ['conversation_id'];
            isOneToOne: true;
            referencedRelation: 'conversations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_sales_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: true;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_sales_offer_id_fkey';
            columns: ['offer_id'];
            isOneToOne: false;
            referencedRelation: 'listing_offers';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_sales_seller_id_fkey';
            columns: ['seller_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      listing_view_history: {
        Row: {
          listing_id: string;
          user_id: string;
          viewed_at: string;
        };
        Insert: {
          listing_id: string;
          user_id: string;
          viewed_at?: string;
        };
        Update: {
          listing_id?: string;
          user_id?: string;
          viewed_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'listing_view_history_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listing_view_history_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      listings: {
        Row: {
          brand_id: number | null;
          brand_other: string | null;
          bumped_at: string | null;
          category_id: number | null;
          city_id: number | null;
          condition: string | null;
          created_at: string;
          deleted_at: string | null;
          description: string;
          draft_data: Json | null;
          favorite_count: number;
          id: string;
          item_type_id: number | null;
          last_save_id: string | null;
          lat: number | null;
          lng: number | null;
          offers_in_person: boolean;
          offers_shipping: boolean;
          original_price_mxn: number | null;
          price_mxn: number | null;
          search_text: string;
          seller_id: string;
          sort_at: string;
          status: string;
          subcategory_id: number | null;
          title: string | null;
          view_count: number;
          want_count: number;
          was_published: boolean;
          was_sold: boolean;
        };
        Insert: {
          brand_id?: number | null;
          brand_other?: string | null;
          bumped_at?: string | null;
          category_id?: number | null;
          city_id?: number | null;
          condition?: string | null;
          created_at?: string;
          deleted_at?: string | null;
          description?: string;
          draft_data?: Json | null;
          favorite_count?: number;
          id?: string;
          item_type_id?: number | null;
          last_save_id?: string | null;
          lat?: number | null;
          lng?: number | null;
          offers_in_person?: boolean;
          offers_shipping?: boolean;
          original_price_mxn?: number | null;
          price_mxn?: number | null;
          search_text?: string;
          seller_id: string;
          sort_at?: never;
          status?: string;
          subcategory_id?: number | null;
          title?: string | null;
          view_count?: number;
          want_count?: number;
          was_published?: boolean;
          was_sold?: boolean;
        };
        Update: {
          brand_id?: number | null;
          brand_other?: string | null;
          bumped_at?: string | null;
          category_id?: number | null;
          city_id?: number | null;
          condition?: string | null;
          created_at?: string;
          deleted_at?: string | null;
          description?: string;
          draft_data?: Json | null;
          favorite_count?: number;
          id?: string;
          item_type_id?: number | null;
          last_save_id?: string | null;
          lat?: number | null;
          lng?: number | null;
          offers_in_person?: boolean;
          offers_shipping?: boolean;
          original_price_mxn?: number | null;
          price_mxn?: number | null;
          search_text?: string;
          seller_id?: string;
          sort_at?: never;
          status?: string;
          subcategory_id?: number | null;
          title?: string | null;
          view_count?: number;
          want_count?: number;
          was_published?: boolean;
          was_sold?: boolean;
        };
        Relationships: [
          {
            foreignKeyName: 'listings_brand_id_fkey';
            columns: ['brand_id'];
            isOneToOne: false;
            referencedRelation: 'brands';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listings_category_id_fkey';
            columns: ['category_id'];
            isOneToOne: false;
            referencedRelation: 'categories';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listings_city_id_fkey';
            columns: ['city_id'];
            isOneToOne: false;
            referencedRelation: 'cities';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listings_item_type_id_fkey';
            columns: ['item_type_id'];
            isOneToOne: false;
            referencedRelation: 'item_types';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listings_seller_id_fkey';
            columns: ['seller_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'listings_subcategory_id_fkey';
            columns: ['subcategory_id'];
            isOneToOne: false;
            referencedRelation: 'subcategories';
            referencedColumns: ['id'];
          },
        ];
      };
      messages: {
        Row: {
          body: string;
          conversation_id: string;
          created_at: string;
          handoff_event: string | null;
          handoff_id: string | null;
          id: string;
          image_height: number | null;
          image_size_bytes: number | null;
          image_storage_path: string | null;
          image_width: number | null;
          kind: string;
          location_address: string | null;
          location_label: string | null;
          location_lat: number | null;
          location_lng: number | null;
          offer_event: string | null;
          offer_id: string | null;
          review_id: string | null;
          sender_id: string;
          shared_listing_id: string | null;
        };
        Insert: {
          body: string;
          conversation_id: string;
          created_at?: string;
          handoff_event?: string | null;
          handoff_id?: string | null;
          id?: string;
          image_height?: number | null;
          image_size_bytes?: number | null;
          image_storage_path?: string | null;
          image_width?: number | null;
          kind: string;
          location_address?: string | null;
          location_label?: string | null;
          location_lat?: number | null;
          location_lng?: number | null;
          offer_event?: string | null;
          offer_id?: string | null;
          review_id?: string | null;
          sender_id: string;
          shared_listing_id?: string | null;
        };
        Update: {
          body?: string;
          conversation_id?: string;
          created_at?: string;
          handoff_event?: string | null;
          handoff_id?: string | null;
          id?: string;
          image_height?: number | null;
          image_size_bytes?: number | null;
          image_storage_path?: string | null;
          image_width?: number | null;
          kind?: string;
          location_address?: string | null;
          location_label?: string | null;
          location_lat?: number | null;
          location_lng?: number | null;
          offer_event?: string | null;
          offer_id?: string | null;
          review_id?: string | null;
          sender_id?: string;
          shared_listing_id?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'messages_conversation_id_fkey';
            columns: ['conversation_id'];
            isOneToOne: false;
            referencedRelation: 'conversations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'messages_handoff_id_fkey';
            columns: ['handoff_id'];
            isOneToOne: false;
            referencedRelation: 'listing_handoffs';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'messages_offer_id_fkey';
            columns: ['offer_id'];
            isOneToOne: false;
            referencedRelation: 'listing_offers';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'messages_review_id_fkey';
            columns: ['review_id'];
            isOneToOne: false;
            referencedRelation: 'listing_reviews';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'messages_sender_id_fkey';
            columns: ['sender_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'messages_shared_listing_id_fkey';
            columns: ['shared_listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
        ];
      };
      notifications: {
        Row: {
          actor_id: string | null;
          body: string | null;
          conversation_id: string | null;
          created_at: string;
          id: string;
          listing_id: string | null;
          params: NonNullable<Json>;
          read_at: string | null;
          sale_id: string | null;
          title: string | null;
          type: string;
          user_id: string;
        };
        Insert: {
          actor_id?: string | null;
          body?: string | null;
          conversation_id?: string | null;
          created_at?: string;
          id?: string;
          listing_id?: string | null;
          params: NonNullable<Json>;
          read_at?: string | null;
          sale_id?: string | null;
          title?: string | null;
          type: string;
          user_id: string;
        };
        Update: {
          actor_id?: string | null;
          body?: string | null;
          conversation_id?: string | null;
          created_at?: string;
          id?: string;
          listing_id?: string | null;
          params?: NonNullable<Json>;
          read_at?: string | null;
          sale_id?: string | null;
          title?: string | null;
          type?: string;
          user_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'notifications_actor_id_fkey';
            columns: ['actor_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'notifications_conversation_id_fkey';
            columns: ['conversation_id'];
            isOneToOne: false;
            referencedRelation: 'conversations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'notifications_listing_id_fkey';
            columns: ['listing_id'];
            isOneToOne: false;
            referencedRelation: 'listings';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'notifications_sale_id_fkey';
            columns: ['sale_id'];
            isOneToOne: false;
            referencedRelation: 'listing_sales';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'notifications_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      privacy_preferences: {
        Row: {
          follow_lists_public: boolean;
          user_id: string;
        };
        Insert: {
          follow_lists_public?: boolean;
          user_id: string;
        };
        Update: {
          follow_lists_public?: boolean;
          user_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'privacy_preferences_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: true;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      profile_interests: {
        Row: {
          profile_id: string;
          sort_order: number;
          topic_id: number;
        };
        Insert: {
          profile_id: string;
          sort_order: number;
          topic_id: number;
        };
        Update: {
          profile_id?: string;
          sort_order?: number;
          topic_id?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'profile_interests_profile_id_fkey';
            columns: ['profile_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'profile_interests_topic_id_fkey';
            columns: ['topic_id'];
            isOneToOne: false;
            referencedRelation: 'interest_topics';
            referencedColumns: ['id'];
          },
        ];
      };
      profile_response_stats: {
        Row: {
          median_response_seconds: number | null;
          profile_id: string;
          responded_count: number;
        };
        Insert: {
          median_response_seconds?: number | null;
          profile_id: string;
          responded_count?: number;
        };
        Update: {
          median_response_seconds?: number | null;
          profile_id?: string;
          responded_count?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'profile_response_stats_profile_id_fkey';
            columns: ['profile_id'];
            isOneToOne: true;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      profile_review_stats: {
        Row: {
          positive_count: number;
          profile_id: string;
          rating_average: number;
          rating_count: number;
        };
        Insert: {
          positive_count?: number;
          profile_id: string;
          rating_average?: number;
          rating_count?: number;
        };
        Update: {
          positive_count?: number;
          profile_id?: string;
          rating_average?: number;
          rating_count?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'profile_review_stats_profile_id_fkey';
            columns: ['profile_id'];
            isOneToOne: true;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      profiles: {
        Row: {
          avatar_url: string | null;
          background_image_path: string | null;
          background_theme: string;
          bio: string | null;
          city_id: number | null;
          created_at: string;
          display_name: string | null;
          follower_count: number;
          following_count: number;
          id: string;
          locale: string;
          phone_verified_at: string | null;
          username: string;
          username_changed_at: string | null;
        };
        Insert: {
          avatar_url?: string | null;
          background_image_path?: string | null;
          background_theme?: string;
          bio?: string | null;
          city_id?: number | null;
          created_at?: string;
          display_name?: string | null;
          follower_count?: number;
          following_count?: number;
          id: string;
          locale?: string;
          phone_verified_at?: string | null;
          username: string;
          username_changed_at?: string | null;
        };
        Update: {
          avatar_url?: string | null;
          background_image_path?: string | null;
          background_theme?: string;
          bio?: string | null;
          city_id?: number | null;
          created_at?: string;
          display_name?: string | null;
          follower_count?: number;
          following_count?: number;
          id?: string;
          locale?: string;
          phone_verified_at?: string | null;
          username?: string;
          username_changed_at?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'profiles_city_id_fkey';
            columns: ['city_id'];
            isOneToOne: false;
            referencedRelation: 'cities';
            referencedColumns: ['id'];
          },
        ];
      };
      push_preferences: {
        Row: {
          engagement: boolean;
          follows: boolean;
          messages: boolean;
          offers: boolean;
          reviews: boolean;
          user_id: string;
          wishlist: boolean;
        };
        Insert: {
          engagement?: boolean;
          follows?: boolean;
          messages?: boolean;
          offers?: boolean;
          reviews?: boolean;
          user_id: string;
          wishlist?: boolean;
        };
        Update: {
          engagement?: boolean;
          follows?: boolean;
          messages?: boolean;
          offers?: boolean;
          reviews?: boolean;
          user_id?: string;
          wishlist?: boolean;
        };
        Relationships: [
          {
            foreignKeyName: 'push_preferences_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: true;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      push_tokens: {
        Row: {
          created_at: string;
          id: string;
          platform: string;
          token: string;
          user_id: string;
        };
        Insert: {
          created_at?: string;
          id?: string;
          platform: string;
          token: string;
          user_id: string;
        };
        Update: {
          created_at?: string;
          id?: string;
          platform?: string;
          token?: string;
          user_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'push_tokens_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      reports: {
        Row: {
          created_at: string;
          details: string | null;
          id: string;
          reason: string;
          reporter_id: string | null;
          reviewed_at: string | null;
          severity: string | null;
          source: string;
          status: string;
          target_id: string;
          target_type: string;
        };
        Insert: {
          created_at?: string;
          details?: string | null;
          id?: string;
          reason: string;
          reporter_id?: string | null;
          reviewed_at?: string | null;
          severity?: string | null;
          source?: string;
          status?: string;
          target_id: string;
          target_type: string;
        };
        Update: {
          created_at?: string;
          details?: string | null;
          id?: string;
          reason?: string;
          reporter_id?: string | null;
          reviewed_at?: string | null;
          severity?: string | null;
          source?: string;
          status?: string;
          target_id?: string;
          target_type?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'reports_reporter_id_fkey';
            columns: ['reporter_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      review_tags: {
        Row: {
          applies_to: string;
          id: number;
          name_en: string;
          name_es: string;
          sentiment: string | null;
          slug: string;
          sort_order: number;
        };
        Insert: {
          applies_to: string;
          id: number;
          name_en: string;
          name_es: string;
          sentiment?: string | null;
          slug: string;
          sort_order: number;
        };
        Update: {
          applies_to?: string;
          id?: number;
          name_en?: string;
          name_es?: string;
          sentiment?: string | null;
          slug?: string;
          sort_order?: number;
        };
        Relationships: [];
      };
      saved_searches: {
        Row: {
          category_id: number | null;
          city_id: number | null;
          created_at: string;
          id: string;
          item_type_id: number | null;
          label: string;
          lat: number | null;
          lng: number | null;
          max_price: number | null;
          min_price: number | null;
          notify: boolean;
          query: string | null;
          radius_km: number | null;
          state_name: string | null;
          subcategory_id: number | null;
          user_id: string;
        };
        Insert: {
          category_id?: number | null;
          city_id?: number | null;
          created_at?: string;
          id?: string;
          item_type_id?: number | null;
          label: string;
          lat?: number | null;
          lng?: number | null;
          max_price?: number | null;
          min_price?: number | null;
          notify: boolean;
          query?: string | null;
          radius_km?: number | null;
          state_name?: string | null;
          subcategory_id?: number | null;
          user_id: string;
        };
        Update: {
          category_id?: number | null;
          city_id?: number | null;
          created_at?: string;
          id?: string;
          item_type_id?: number | null;
          label?: string;
          lat?: number | null;
          lng?: number | null;
          max_price?: number | null;
          min_price?: number | null;
          notify?: boolean;
          query?: string | null;
          radius_km?: number | null;
          state_name?: string | null;
          subcategory_id?: number | null;
          user_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'saved_searches_city_id_fkey';
            columns: ['city_id'];
            isOneToOne: false;
            referencedRelation: 'cities';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'saved_searches_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      subcategories: {
        Row: {
          category_id: number;
          id: number;
          is_selectable: boolean;
          kind_words: string;
          name_en: string | null;
          name_es: string;
          slug: string;
          sort_order: number;
        };
        Insert: {
          category_id: number;
          id: number;
          is_selectable?: boolean;
          kind_words?: never;
          name_en?: string | null;
          name_es: string;
          slug: string;
          sort_order: number;
        };
        Update: {
          category_id?: number;
          id?: number;
          is_selectable?: boolean;
          kind_words?: never;
          name_en?: string | null;
          name_es?: string;
          slug?: string;
          sort_order?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'subcategories_category_id_fkey';
            columns: ['category_id'];
            isOneToOne: false;
            referencedRelation: 'categories';
            referencedColumns: ['id'];
          },
        ];
      };
      user_follows: {
        Row: {
          created_at: string;
          follower_id: string;
          following_id: string;
        };
        Insert: {
          created_at?: string;
          follower_id: string;
          following_id: string;
        };
        Update: {
          created_at?: string;
          follower_id?: string;
          following_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'user_follows_follower_id_fkey';
            columns: ['follower_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'user_follows_following_id_fkey';
            columns: ['following_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      user_presence: {
        Row: {
          last_seen_at: string;
          online_until: string;
          user_id: string;
        };
        Insert: {
          last_seen_at: string;
          online_until: string;
          user_id: string;
        };
        Update: {
          last_seen_at?: string;
          online_until?: string;
          user_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'user_presence_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: true;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
    };
    Views: {
      [_ in never]: never;
    };
    Functions: {
      add_review_followup: {
        Args: { p_body: string; p_review_id: string };
        Returns: undefined;
      };
      bump_listing: { Args: { p_listing_id: string }; Returns: undefined };
      cancel_handoff: { Args: { p_handoff_id: string }; Returns: undefined };
      city_center: {
        Args: { p_city_id: number };
        Returns: {
          lat: number;
          lng: number;
        }[];
      };
      claim_profile_name: {
        Args: { p_display_name: string };
        Returns: undefined;
      };
      confirm_handoff_received: {
        Args: { p_handoff_id: string };
        Returns: string;
      };
      conversation_unread_counts: {
        Args: Record<PropertyKey, never>;
        Returns: {
          conversation_id: string;
          unread: number;
        }[];
      };
      counter_offer: {
        Args: { p_amount_mxn: number; p_offer_id: string };
        Returns: string;
      };
      create_or_update_review: {
        Args: {
          p_body?: string;
          p_photos?: Json;
          p_rating: number;
          p_sale_id: string;
          p_tag_ids?: number[];
        };
        Returns: Json;
      };
      delete_unpublished_listing: {
        Args: { p_listing_id: string };
        Returns: undefined;
      };
      export_account_data: { Args: Record<PropertyKey, never>; Returns: Json };
      get_follow_list: {
        Args: {
          p_kind: string;
          p_limit?: number;
          p_offset?: number;
          p_user_id?: string;
        };
        Returns: {
          avatar_url: string;
          display_name: string;
          is_followed_by_me: boolean;
          profile_id: string;
          username: string;
        }[];
      };
      get_listing_seller_presence: {
        Args: { p_listing_id: string };
        Returns: {
          last_seen_at: string;
          online_until: string;
          user_id: string;
        }[];
      };
      get_my_profile_overview: {
        Args: Record<PropertyKey, never>;
        Returns: Json;
      };
      get_my_username_change_status: {
        Args: Record<PropertyKey, never>;
        Returns: {
          available_at: string;
        }[];
      };
      get_or_create_conversation: {
        Args: { p_listing_id: string };
        Returns: string;
      };
      get_profile_review_facets: {
        Args: { p_profile_id: string };
        Returns: Json;
      };
      get_profile_reviews: {
        Args: {
          p_filter?: string;
          p_limit?: number;
          p_offset?: number;
          p_profile_id: string;
          p_tag_id?: number;
        };
        Returns: {
          body: string;
          created_at: string;
          followup_at: string;
          followup_body: string;
          followup_updated_at: string;
          from_buyer: boolean;
          listing_id: string;
          listing_photo_path: string;
          listing_title: string;
          photos: Json;
          rating: number;
          replied_at: string;
          reply_body: string;
          reply_updated_at: string;
          revealed_at: string;
          review_id: string;
          reviewee_id: string;
          reviewer_avatar_url: string;
          reviewer_display_name: string;
          reviewer_id: string;
          reviewer_username: string;
          sale_id: string;
          source: string;
          tags: Json;
          updated_at: string;
        }[];
      };
      get_public_profile_activity: {
        Args: { p_limit?: number; p_offset?: number; p_profile_id: string };
        Returns: {
          event_key: string;
          event_type: string;
          listing_id: string;
          listing_title: string;
          occurred_at: string;
          photo_path: string;
          rating: number;
          review_body: string;
          reviewer_display_name: string;
          reviewer_username: string;
        }[];
      };
      get_public_profile_summary: {
        Args: { p_profile_id: string };
        Returns: {
          phone_verified_at: string;
          response_median_seconds: number;
          response_responded_count: number;
        }[];
      };
      get_sale_review_detail: { Args: { p_sale_id: string }; Returns: Json };
      heartbeat_user_presence: {
        Args: { p_client_id: string };
        Returns: undefined;
      };
      is_moderator: { Args: Record<PropertyKey, never>; Returns: boolean };
      leave_user_presence: { Args: { p_client_id: string }; Returns: undefined };
      make_offer: {
        Args: { p_amount_mxn: number; p_listing_id: string };
        Returns: string;
      };
      mark_conversation_read: {
        Args: { p_conversation_id: string; p_read_until?: string };
        Returns: undefined;
      };
      mark_handoff_delivered: {
        Args: { p_handoff_id: string };
        Returns: undefined;
      };
      mark_listing_not_interested: {
        Args: { p_listing_id: string };
        Returns: undefined;
      };
      moderate_remove_listing: {
        Args: { p_listing_id: string };
        Returns: undefined;
      };
      moderate_set_user_suspension: {
        Args: {
          p_days?: number;
          p_reason?: string;
          p_suspended: boolean;
          p_user_id: string;
        };
        Returns: undefined;
      };
      moderation_appeals: {
        Args: { p_appeal_id?: string; p_limit?: number; p_status?: string };
        Returns: {
          avatar_url: string;
          body: string;
          created_at: string;
          display_name: string;
          id: string;
          moderator_note: string;
          related_reports: Json;
          reviewed_at: string;
          status: string;
          subject: Json;
          subject_id: string;
          subject_type: string;
          user_id: string;
          username: string;
        }[];
      };
      moderation_queue: {
        Args: {
          p_limit?: number;
          p_report_id?: string;
          p_severity?: string;
          p_source?: string;
          p_status?: string;
        };
        Returns: {
          created_at: string;
          details: string;
          id: string;
          reason: string;
          reporter_id: string;
          reporter_username: string;
          reviewed_at: string;
          severity: string;
          source: string;
          status: string;
          target: Json;
          target_id: string;
          target_type: string;
        }[];
      };
      my_moderation_status: {
        Args: Record<PropertyKey, never>;
        Returns: {
          appeals: Json;
          can_appeal: boolean;
          suspended_at: string;
          suspended_until: string;
          suspension_note: string;
          suspension_reason: string;
        }[];
      };
      nearest_city: {
        Args: { p_lat: number; p_lng: number };
        Returns: {
          id: number;
          name: string;
        }[];
      };
      recommend_home_listings: {
        Args: {
          p_exclude_ids?: string[];
          p_lat?: number;
          p_limit?: number;
          p_lng?: number;
          p_recent_listing_ids?: string[];
          p_request_id: string;
          p_session_id: string;
        };
        Returns: {
          category_id: number;
          city_id: number;
          city_name: string;
          condition: string;
          cover_photo_height: number;
          cover_photo_width: number;
          created_at: string;
          distance_m: number;
          favorite_count: number;
          id: string;
          is_favorited: boolean;
          item_type_id: number;
          meetup_place_address: string;
          meetup_place_name: string;
          original_price_mxn: number;
          photo_paths: string[];
          price_mxn: number;
          recommendation_request_id: string;
          recommendation_source: string;
          seller_avatar_url: string;
          seller_display_name: string;
          seller_id: string;
          seller_positive_count: number;
          seller_rating_count: number;
          seller_username: string;
          subcategory_id: number;
          title: string;
          want_count: number;
        }[];
      };
      recommend_similar_listings: {
        Args: {
          p_exclude_ids?: string[];
          p_lat?: number;
          p_limit?: number;
          p_listing_id: string;
          p_lng?: number;
          p_request_id: string;
        };
        Returns: {
          category_id: number;
          city_id: number;
          city_name: string;
          condition: string;
          cover_photo_height: number;
          cover_photo_width: number;
          created_at: string;
          distance_m: number;
          favorite_count: number;
          id: string;
          is_favorited: boolean;
          item_type_id: number;
          meetup_place_address: string;
          meetup_place_name: string;
          original_price_mxn: number;
          photo_paths: string[];
          price_mxn: number;
          recommendation_request_id: string;
          recommendation_source: string;
          seller_avatar_url: string;
          seller_display_name: string;
          seller_id: string;
          seller_positive_count: number;
          seller_rating_count: number;
          seller_username: string;
          subcategory_id: number;
          title: string;
          want_count: number;
        }[];
      };
      record_listing_view: {
        Args: { p_listing_id: string };
        Returns: undefined;
      };
      record_recommendation_events: {
        Args: { p_events: Json; p_request_id: string; p_session_id: string };
        Returns: undefined;
      };
      replace_profile_interests: {
        Args: { p_topic_ids: number[] };
        Returns: undefined;
      };
      reply_to_review: {
        Args: { p_body: string; p_review_id: string };
        Returns: undefined;
      };
      resolve_appeal: {
        Args: { p_appeal_id: string; p_granted: boolean; p_note?: string };
        Returns: undefined;
      };
      resolve_report: {
        Args: { p_report_id: string; p_status: string };
        Returns: undefined;
      };
      respond_to_offer: {
        Args: { p_accept: boolean; p_offer_id: string };
        Returns: string;
      };
      save_listing: {
        Args: {
          p_activate: boolean;
          p_input: Json;
          p_listing_id: string;
          p_photos: Json;
          p_places: Json;
          p_save_id?: string;
        };
        Returns: string[];
      };
      search_listings: {
        Args: {
          p_category_id?: number;
          p_city_id?: number;
          p_following_only?: boolean;
          p_image_search_id?: string;
          p_item_type_id?: number;
          p_lat?: number;
          p_limit?: number;
          p_lng?: number;
          p_max_price?: number;
          p_min_price?: number;
          p_offset?: number;
          p_query?: string;
          p_radius_km?: number;
          p_sort?: string;
          p_state_name?: string;
          p_subcategory_id?: number;
        };
        Returns: {
          city_name: string;
          cover_photo_height: number;
          cover_photo_width: number;
          created_at: string;
          distance_m: number;
          favorite_count: number;
          id: string;
          is_favorited: boolean;
          meetup_place_name: string;
          original_price_mxn: number;
          photo_paths: string[];
          price_mxn: number;
          seller_avatar_url: string;
          seller_display_name: string;
          seller_id: string;
          seller_positive_count: number;
          seller_rating_count: number;
          seller_username: string;
          title: string;
          total_count: number;
          want_count: number;
        }[];
      };
      submit_appeal: {
        Args: { p_body: string; p_subject_id?: string; p_subject_type: string };
        Returns: undefined;
      };
      suggest_search_keywords: {
        Args: { p_lat?: number; p_lng?: number; p_session_id: string };
        Returns: {
          keyword: string;
        }[];
      };
      svc_accept_uploads: { Args: { p_ids: string[] }; Returns: undefined };
      svc_account_media: { Args: { p_user_id: string }; Returns: Json };
      svc_claim_pushes: {
        Args: { p_limit: number };
        Returns: {
          body: string;
          category: string;
          data: Json;
          id: number;
          kind: string;
          locale: string;
          params: Json;
          sender_name: string;
          tokens: string[];
          type: string;
        }[];
      };
      svc_clear_account: {
        Args: { p_kept?: number; p_user_id: string };
        Returns: boolean;
      };
      svc_create_image_search: {
        Args: {
          p_category_id: number;
          p_item_type_id: number;
          p_subcategory_id: number;
          p_user_id: string;
          p_words: string[];
        };
        Returns: string;
      };
      svc_due_receipts: { Args: { p_limit: number }; Returns: string[] };
      svc_finish_pushes: {
        Args: {
          p_dead_tokens: string[];
          p_ids: number[];
          p_refused_ids?: number[];
          p_tickets?: Json;
        };
        Returns: undefined;
      };
      svc_finish_receipts: {
        Args: { p_gone_ids: string[]; p_ids: string[] };
        Returns: undefined;
      };
      svc_note_upload: {
        Args: { p_bucket: string; p_path: string };
        Returns: undefined;
      };
      svc_stale_media: {
        Args: { p_limit: number };
        Returns: {
          bucket: string;
          path: string;
        }[];
      };
      svc_unchecked_uploads: {
        Args: { p_limit: number };
        Returns: {
          bucket: string;
          bytes: number;
          id: string;
          path: string;
        }[];
      };
      svc_unreferenced_media: {
        Args: { p_bucket: string; p_paths: string[] };
        Returns: string[];
      };
      svc_use_quota: {
        Args: { p_kind: string; p_user_id: string };
        Returns: boolean;
      };
      undo_listing_not_interested: {
        Args: { p_listing_id: string };
        Returns: undefined;
      };
      withdraw_offer: { Args: { p_offer_id: string }; Returns: string };
    };
    Enums: {
      [_ in never]: never;
    };
    CompositeTypes: {
      [_ in never]: never;
    };
  };
};

type DatabaseWithoutInternals = Omit<Database, '__InternalSupabase'>;

type DefaultSchema = DatabaseWithoutInternals[Extract<keyof Database, 'public'>];

export type Tables<
  DefaultSchemaTableNameOrOptions extends
    | keyof (DefaultSchema['Tables'] & DefaultSchema['Views'])
    | { schema: keyof DatabaseWithoutInternals },
  TableName extends (DefaultSchemaTableNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof (DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables'] &
        DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Views'])
    : never) = never,
> = DefaultSchemaTableNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals;
}
  ? (DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables'] &
      DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Views'])[TableName] extends {
      Row: infer R;
    }
    ? R
    : never
  : DefaultSchemaTableNameOrOptions extends keyof (DefaultSchema['Tables'] & DefaultSchema['Views'])
    ? (DefaultSchema['Tables'] & DefaultSchema['Views'])[DefaultSchemaTableNameOrOptions] extends {
        Row: infer R;
      }
      ? R
      : never
    : never;

export type TablesInsert<
  DefaultSchemaTableNameOrOptions extends
    keyof DefaultSchema['Tables'] | { schema: keyof DatabaseWithoutInternals },
  TableName extends (DefaultSchemaTableNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables']
    : never) = never,
> = DefaultSchemaTableNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals;
}
  ? DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables'][TableName] extends {
      Insert: infer I;
    }
    ? I
    : never
  : DefaultSchemaTableNameOrOptions extends keyof DefaultSchema['Tables']
    ? DefaultSchema['Tables'][DefaultSchemaTableNameOrOptions] extends {
        Insert: infer I;
      }
      ? I
      : never
    : never;

export type TablesUpdate<
  DefaultSchemaTableNameOrOptions extends
    keyof DefaultSchema['Tables'] | { schema: keyof DatabaseWithoutInternals },
  TableName extends (DefaultSchemaTableNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables']
    : never) = never,
> = DefaultSchemaTableNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals;
}
  ? DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables'][TableName] extends {
      Update: infer U;
    }
    ? U
    : never
  : DefaultSchemaTableNameOrOptions extends keyof DefaultSchema['Tables']
    ? DefaultSchema['Tables'][DefaultSchemaTableNameOrOptions] extends {
        Update: infer U;
      }
      ? U
      : never
    : never;

export type Enums<
  DefaultSchemaEnumNameOrOptions extends
    keyof DefaultSchema['Enums'] | { schema: keyof DatabaseWithoutInternals },
  EnumName extends (DefaultSchemaEnumNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof DatabaseWithoutInternals[DefaultSchemaEnumNameOrOptions['schema']]['Enums']
    : never) = never,
> = DefaultSchemaEnumNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals;
}
  ? DatabaseWithoutInternals[DefaultSchemaEnumNameOrOptions['schema']]['Enums'][EnumName]
  : DefaultSchemaEnumNameOrOptions extends keyof DefaultSchema['Enums']
    ? DefaultSchema['Enums'][DefaultSchemaEnumNameOrOptions]
    : never;

export type CompositeTypes<
  PublicCompositeTypeNameOrOptions extends
    keyof DefaultSchema['CompositeTypes'] | { schema: keyof DatabaseWithoutInternals },
  CompositeTypeName extends (PublicCompositeTypeNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof DatabaseWithoutInternals[PublicCompositeTypeNameOrOptions['schema']]['CompositeTypes']
    : never) = never,
> = PublicCompositeTypeNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals;
}
  ? DatabaseWithoutInternals[PublicCompositeTypeNameOrOptions['schema']]['CompositeTypes'][CompositeTypeName]
  : PublicCompositeTypeNameOrOptions extends keyof DefaultSchema['CompositeTypes']
    ? DefaultSchema['CompositeTypes'][PublicCompositeTypeNameOrOptions]
    : never;

export const Constants = {
  public: {
    Enums: {},
  },
} as const;
